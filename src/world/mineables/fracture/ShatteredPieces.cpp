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
            const bool isLast = &piece == &_mesh->Pieces().back();
            GameObject& object = Instantiate(isLast && _lastPiece ? _lastPiece : _piece, GetTransform());
            object.GetTransform().SetLocalPosition(piece.center);
            object.GetComponent<MeshRenderer>()->SetMesh(piece.mesh);
        }
    }
    void Describe(Fields& fields) override
    {
        fields("_mesh", _mesh);
        fields("_piece", _piece);
        fields("_lastPiece", _lastPiece);
    }

private:
    Ref<ShatteredMesh> _mesh;
    Ref<GameObject> _piece;
    Ref<GameObject> _lastPiece; // if that is another one: the crown of a tree
};
REGISTER_TYPE(ShatteredPieces)
} // namespace Game
