#include "engine/effects/billboard.h"

#include "engine/graphics/stage.h"

#include <glm/gtc/quaternion.hpp>

REGISTER_COMPONENT(Billboard, "Billboard");

void Billboard::OnLateUpdate()
{
    const Camera* camera = World::Current().Get<Stage>().CameraFor(*this);
    if (!camera)
        return;
    Quat rotation = camera->Object().WorldRotation();
    if (Upright)
        rotation = FromEuler({0, ToEuler(rotation).y, 0});
    const SceneObject* parent = Object().Parent();
    Object().Rotation(parent ? glm::conjugate(parent->WorldRotation()) * rotation : rotation);
}
