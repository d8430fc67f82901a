#pragma once

// The steps that the three mesh passes share, as they share mesh.vert and surface.glsl.

namespace quellan {

class BaseTexture;
class Mesh3D;
class MeshData;

inline constexpr const char* MESH_VERTEX_SHADER = "system/gfx/mesh/mesh.vert";

/// Binds the vertices, and writes the light and all the constants of the vertex stage.
void bindMesh(Mesh3D& mesh, MeshData& meshData);

/// Writes the mesh's ambient, diffuse, specular and shininess.
void setMeshMaterial(Mesh3D& mesh);

/// For a map that a mesh does not have: every slot that a shader reads needs a texture.
BaseTexture* orDummy(BaseTexture* map);

} // namespace quellan
