#include "engine/render/Renderer.h"
#include "engine/render/ShatteredMesh.h"
#include "engine/scene/Template.h"

namespace Game
{
// Fills the template of a FracturePack: one copy of a piece for each piece of a mesh.
class ShatteredPieces : public Component
{
public:
    void Awake() override
    {
        for (const ShatteredMesh::Piece& piece : _mesh->Pieces())
        {
            GameObject& object = Instantiate(_piece, GetTransform());
            object.GetTransform().SetLocalPosition(piece.center);
            object.GetComponent<MeshRenderer>()->SetMesh(piece.mesh);
        }
    }
    void Describe(Fields& fields) override
    {
        fields("_mesh", _mesh);
        fields("_piece", _piece);
    }

private:
    Ref<ShatteredMesh> _mesh;
    Ref<GameObject> _piece;
};
REGISTER_TYPE(ShatteredPieces)
} // namespace Game
