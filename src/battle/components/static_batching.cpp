#include "battle/components/static_batching.h"

#include "battle/components/fixed_animation.h"
#include "engine/animation/animator.h"
#include "engine/core/world.h"
#include "engine/graphics/mesh_builder.h"

#include <glm/matrix.hpp>

#include <list>

REGISTER_COMPONENT(KSCombineMesh, "CombineMesh");

namespace {

struct MeshBatch
{
    Material Look;
    MeshBuilder Builder{};
};

bool IsSameLook(const Material& a, const Material& b)
{
    const auto key = [](const Material& look) {
        return std::tie(look.Shader, look.Blend, look.Glow, look.Gloss, look.Picture, look.PictureOffset,
                        look.PictureScale, look.Fogged, look.Order);
    };
    return key(a) == key(b);
}

} // namespace

void KSCombineMesh::OnFirstFrame()
{
    if (m_IsStartBuild)
        CombieMesh();
    if (m_IsDestroyUnnecessaryMesh)
        DestroyUnnecessaryMesh();
}

bool KSCombineMesh::IsCombieMesh(const SceneObject& object) const
{
    for (const SceneObject* level = &object; level != Object().Parent(); level = level->Parent()) {
        if (std::ranges::count(m_IsNotCombieLayer, level->Layer()) || level->Get<Animator>() ||
            level->Get<FixedAnimation>())
            return false;
    }
    return true;
}

void KSCombineMesh::CombieMesh()
{
    const Mat4 toLocal = glm::inverse(Object().ToWorld());
    std::list<MeshBatch> batches;
    for (MeshRenderer* const source : Object().GetInChildren<MeshRenderer>()) {
        if (!source->Enabled() || !source->ShownMesh() || !IsCombieMesh(source->Object()))
            continue;
        Material look = source->ShownMaterial();
        const Color tint = std::exchange(look.Tint, {});
        const Mesh* mesh = source->ShownMesh().get();
        if (m_IsMatte && look.Shader == Shader::Lit) {
            look.Shader = Shader::Matte;
            look.Gloss = 0;
            mesh = mesh->Coarser ? mesh->Coarser.get() : mesh;
        }
        auto batch = std::ranges::find_if(batches, [&](const MeshBatch& one) { return IsSameLook(one.Look, look); });
        if (batch == batches.end())
            batch = batches.insert(batch, MeshBatch{look});
        batch->Builder.Append(*mesh, toLocal * source->Object().ToWorld(), tint);
        source->Enabled(false);
        m_Sources.emplace_back(*source);
    }

    for (MeshBatch& batch : batches) {
        SceneObject& holder = batches.size() == 1 ? Object() : World::Current().Create("Combined mesh", &Object());
        holder.Layer(Object().Layer());
        MeshRenderer& combined = holder.Add<MeshRenderer>();
        static_cast<Material&>(combined) = batch.Look;
        combined.Show(batch.Builder.Build());
    }
}

void KSCombineMesh::DestroyUnnecessaryMesh()
{
    for (const Ref<MeshRenderer>& source : std::exchange(m_Sources, {})) {
        SceneObject* level = source ? &source->Object() : nullptr;
        while (level && !(level->Parent() && level->Parent()->Name() == "Static"))
            level = level->Parent();
        if (level)
            Destroy(level);
        else
            Destroy(source.Get());
    }
}
