// Static batching: before the first frame it merges the meshes below its object into one for each material. Tints go
// into the vertices, so they don't count as a difference.
#pragma once

#include "engine/graphics/mesh_renderer.h"

class KSCombineMesh final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("AtStart", &KSCombineMesh::m_IsStartBuild);
        type.Field("DestroySources", &KSCombineMesh::m_IsDestroyUnnecessaryMesh);
        type.Field("SkippedLayers", &KSCombineMesh::m_IsNotCombieLayer);
        type.Field("Matte", &KSCombineMesh::m_IsMatte);
    }

    void CombieMesh();
    void DestroyUnnecessaryMesh();

    void OnFirstFrame() override;

private:
    bool IsCombieMesh(const SceneObject& object) const; // False for animated objects, and for those on a skipped layer.

    bool m_IsStartBuild = true;
    bool m_IsDestroyUnnecessaryMesh = true;
    std::vector<int> m_IsNotCombieLayer;
    bool m_IsMatte = false; // Lit surfaces become matte ones, which cost far less.
    std::vector<Ref<MeshRenderer>> m_Sources;
};
