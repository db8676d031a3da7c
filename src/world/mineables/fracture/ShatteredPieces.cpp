#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "engine/render/ShatteredMesh.h"
#include "engine/scene/Template.h"
#include "world/mineables/fracture/FracturePieceBehaviour.h"

namespace Game
{
// Fills the template of a FracturePack: one copy of a piece for each piece of a mesh. For objects that break at a
// single blow, it lets the pieces fly apart at once.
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
    void Start() override
    {
        static constexpr float gone = 10; // seconds after which the pieces are removed
        if (!_burstsAtOnce)
            return;
        for (const auto& piece : GetGameObject().GetComponentsInChildren<FracturePieceBehaviour>())
        {
            const Vector3 aside = piece->GetTransform().LocalPosition() + Vector3(0, 0.1f, 0);
            piece->Break({{}, Math::Normalize(GetTransform().TransformDirection(aside))});
        }
        Destroy(GetGameObject(), gone);
    }
    void Describe(Fields& fields) override
    {
        fields("_mesh", _mesh);
        fields("_piece", _piece);
        fields("_lastPiece", _lastPiece);
        fields("_burstsAtOnce", _burstsAtOnce);
    }

private:
    Ref<ShatteredMesh> _mesh;
    Ref<GameObject> _piece;
    Ref<GameObject> _lastPiece; // the template of the last piece, if it differs: the crown of a tree
    bool _burstsAtOnce = false;
};
REGISTER_TYPE(ShatteredPieces)
} // namespace Game
