/*
 * Merges the meshes below an object to save draw calls. CombieMesh sorts the sources into batches
 * by look, builds one mesh for each batch in this object's space, and switches the sources off. It
 * also lists them in m_Sources, which DestroyUnnecessaryMesh then empties, so the two must run in
 * this order.
 */
#include "battle/components/static_batching.h"

#include "battle/components/fixed_animation.h"
#include "engine/animation/animator.h"
#include "engine/core/vectors.h"
#include "engine/core/world.h"
#include "engine/graphics/mesh_builder.h"
#include "engine/graphics/screen.h"

#include <glm/matrix.hpp>

#include <list>

REGISTER_COMPONENT(KSCombineMesh, "CombineMesh");

namespace {

struct MeshBatch
{
    Material Look;
    MeshBuilder Builder{};
};

// The level of detail at which a battle's camera shows it, which never comes close to the scenery.
const Mesh& SeenFromAfar(const Mesh& mesh, const Mat4& toWorld)
{
    // On a screen 1920 pixels high this is about 81 pixels per metre, so a sphere with a radius of
    // half a metre measures about 40.
    const float pixelsPerMetre = 0.042f * Screen::Size().y;
    const float radius = mesh.BoundingSphere().Radius * MaxScale(toWorld) * pixelsPerMetre;
    const Mesh* level = &mesh;
    // Each level names the largest size at which the next coarser one will do; the walk stops at
    // the first that is too large for it, or at the last level.
    while (level->Coarser && radius <= level->CoarserUpTo)
        level = level->Coarser.get();
    return *level;
}

// A batch keeps only the material of its first source, so a property that must not be lost has to
// be part of this key.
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
    // The walk includes this component's own object, so an animator there excludes everything. The
    // object must be this one or lie below it, or the walk would miss its end.
    for (const SceneObject* level = &object; level != Object().Parent(); level = level->Parent()) {
        if (std::ranges::count(m_IsNotCombieLayer, level->Layer()) || level->Get<Animator>() ||
            level->Get<FixedAnimation>())
            return false;
    }
    return true;
}

void KSCombineMesh::CombieMesh()
{
    // The merged meshes hang on this object or its children, so their vertices must be relative to
    // it.
    const Mat4 toLocal = glm::inverse(Object().ToWorld());
    std::list<MeshBatch> batches;
    for (MeshRenderer* const source : Object().GetInChildren<MeshRenderer>()) {
        if (!source->Enabled() || !source->ShownMesh() || !IsCombieMesh(source->Object()))
            continue;
        Material look = source->ShownMaterial();
        const Color tint = std::exchange(look.Tint, {});
        // This comes before the search, so that surfaces which differ only in gloss end up in one
        // batch.
        if (m_IsMatte && look.Shader == Shader::Lit) {
            look.Shader = Shader::Matte;
            look.Gloss = 0;
        }
        auto batch = std::ranges::find_if(batches, [&](const MeshBatch& one) { return IsSameLook(one.Look, look); });
        if (batch == batches.end())
            batch = batches.insert(batch, MeshBatch{look});
        const Mat4 toWorld = source->Object().ToWorld();
        batch->Builder.Append(SeenFromAfar(*source->ShownMesh(), toWorld), toLocal * toWorld, tint);
        source->Enabled(false);
        m_Sources.emplace_back(*source);
    }

    for (MeshBatch& batch : batches) {
        // A single batch needs no extra object; several get a child each.
        SceneObject& holder = batches.size() == 1 ? Object() : World::Current().Create("Combined mesh", &Object());
        holder.Layer(Object().Layer());
        MeshRenderer& combined = holder.Add<MeshRenderer>();
        // The cast copies just the material part of the renderer.
        static_cast<Material&>(combined) = batch.Look;
        combined.Show(batch.Builder.Build());
    }
}

void KSCombineMesh::DestroyUnnecessaryMesh()
{
    for (const Ref<MeshRenderer>& source : std::exchange(m_Sources, {})) {
        SceneObject* level = source ? &source->Object() : nullptr;
        // Climbs to the direct child of an object named "Static" and destroys that with all it
        // holds: for Static/Tree/Leaf, a source on Leaf removes Tree. Without such an ancestor
        // only the renderer goes.
        while (level && !(level->Parent() && level->Parent()->Name() == "Static"))
            level = level->Parent();
        if (level)
            Destroy(level);
        else
            Destroy(source.Get());
    }
}
