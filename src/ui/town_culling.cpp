#include "ui/town_culling.h"

#include "engine/graphics/stage.h"
#include "kit/layers.h"
#include "ui/paged_rect.h"

REGISTER_COMPONENT(KSTownCullingByPagedRect, "TownCulling");

void KSTownCullingByPagedRect::OnCreate()
{
    const Ref<PagedRect> pages = Object().Get<PagedRect>();
    s_IsTown = m_Town == pages->currentPage(); // The last lobby may have ended on another page.
    pages->onPageChanged.Add(*this, [this, pages](int) {
        s_IsTown = m_Town == pages->currentPage();
        SetMainCameraCullingMask();
    });
}

void KSTownCullingByPagedRect::SetMainCameraCullingMask(bool isTown)
{
    using namespace KSGlobalDefine;
    if (Camera* camera = World::Current().Get<Stage>().MainCamera())
        camera->Mask =
            isTown ? LayerMask(LAYER_DEFAULT, LAYER_UI, LAYER_ALIEN_PICK_UP, LAYER_ZOOM_IN) : LayerMask(LAYER_UI);
}
