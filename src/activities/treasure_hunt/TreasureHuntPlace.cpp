/*
 * Shows the spots of a hunt on the ground and turns blows with the right tool into dig attempts. A
 * place bakes its decals once, hands each spot its index and the model, and then shows or hides
 * the spots as the player comes near or leaves. A blow only asks the model to dig; which holes are
 * used is read back from the model, and ShowDigged has to run again to show a change.
 */
#include "activities/treasure_hunt/TreasureHuntPlace.h"

#include "activities/treasure_hunt/GroundDecal.h"
#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"

namespace Game
{
REGISTER_TYPE(TreasureHuntDiggingPlace)
REGISTER_TYPE(TreasureHuntPlace)
REGISTER_TYPE(TreasureHuntPlacesProvider)

void TreasureHuntDiggingPlace::ShowDigged(int newIndex, const Ref<Models::TreasureHuntModel>& model)
{
    index = newIndex;
    _model = model;
    const bool isUsed = model->IsHoleUsed(index);
    // A spot that is already dug up loses its collider, so it can't be hit again.
    _collider->SetEnabled(!isUsed);
    diggedPlace->SetActive(isUsed);
    _mound->SetActive(!isUsed);
}

void TreasureHuntDiggingPlace::SetAimed(bool isAimed)
{
    alivePlace->SetActive(isAimed && !_model->IsHoleUsed(index));
}

void TreasureHuntDiggingPlace::BakeMesh()
{
    _collider->SetEnabled(false);
    alivePlace->SetActive(false);
    alivePlaceDecal->ProjectMesh();
    auto* const collider = dynamic_cast<MeshCollider*>(_collider.Get());
    if (collider && alivePlaceDecal->BakedMesh())
    {
        Render::MeshData data = alivePlaceDecal->BakedMesh()->Data();
        // Moves each vertex from the decal's space through world space into the space of this
        // spot. If the decal sits 2 units along x from an unrotated, unscaled spot, a vertex at x
        // = 1 ends up at x = 3.
        for (Vector3& vertex : data.positions)
            vertex = GetTransform().InverseTransformPoint(alivePlaceDecal->GetTransform().TransformPoint(vertex));
        // The collider is given a bare pointer, so this member keeps the mesh alive for it.
        _colliderMesh = Share<Mesh>(std::move(data));
        collider->SetMesh(_colliderMesh.get());
    }
    _collider->SetEnabled(true);
    diggedPlace->SetActive(false);
    digPlaceDecal->ProjectMesh();
}

void TreasureHuntDiggingPlace::ShowTreasure() const
{
    if (!_treasure)
        return;
    const GameObject& left = Instantiate(*_treasure, GetTransform().Position(), GetTransform().Rotation());
    for (const Ref<GroundDecal>& decal : left.GetComponentsInChildren<GroundDecal>())
        decal->ProjectMesh();
}

void TreasureHuntDiggingPlace::OnToolHit(
    const Ray&, const RaycastHit&, const std::vector<Sundrift::ExtractionSetting>& settings)
{
    // Does nothing until ShowDigged has supplied the model and the index. One setting with the
    // required tool is enough, wherever it stands in the list.
    if (_model && std::ranges::count(settings, RequiredToolPurpose(), &Sundrift::ExtractionSetting::ToolID) > 0)
        _model->TryDigPlace(index);
}

void TreasureHuntDiggingPlace::Describe(Fields& fields)
{
    MineableObject::Describe(fields);
    fields("diggedPlace", diggedPlace);
    fields("alivePlace", alivePlace);
    fields("_mound", _mound);
    fields("_collider", _collider);
    fields("digPlaceDecal", digPlaceDecal);
    fields("alivePlaceDecal", alivePlaceDecal);
    fields("_treasure", _treasure);
}

void TreasureHuntPlace::Show(const Ref<Models::TreasureHuntModel>& model)
{
    // Baking switches every collider on and hides the dug-up look, so it must come before
    // ShowDigged, which applies the saved state.
    if (!std::exchange(_isBaked, true))
        BakeMesh();
    for (std::size_t i = 0; i < digPoints.size(); ++i)
        digPoints[i]->ShowDigged(static_cast<int>(i), model);
    // Showing the place again with the same model refreshes the spots without listening twice.
    if (std::exchange(_model, model) != model)
        Listen(model->OnEnterNearZone, &TreasureHuntPlace::OnEnterNearZone);
}

void TreasureHuntPlace::Hide()
{
    // Must precede clearing _model, which the handler uses without a check. With _model cleared,
    // the next Show listens anew.
    StopListening();
    _model = nullptr;
    for (const Ref<TreasureHuntDiggingPlace>& point : digPoints)
        point->GetGameObject().SetActive(false);
    placeDecal->GetGameObject().SetActive(false);
}

void TreasureHuntPlace::OnEnterNearZone(bool isNear, bool withShovel)
{
    const bool canDig = isNear && withShovel;
    // Used holes stay visible without a shovel or from afar. If only hole 2 has been dug, leaving
    // the zone hides all the spots except that one.
    for (std::size_t i = 0; i < digPoints.size(); ++i)
        digPoints[i]->GetGameObject().SetActive(canDig || _model->IsHoleUsed(static_cast<int>(i)));
    placeDecal->GetGameObject().SetActive(canDig);
}

void TreasureHuntPlace::BakeMesh()
{
    placeDecal->ProjectMesh();
    for (const Ref<TreasureHuntDiggingPlace>& point : digPoints)
        point->BakeMesh();
}

void TreasureHuntPlace::Describe(Fields& fields)
{
    fields("digPoints", digPoints);
    fields("placeDecal", placeDecal);
}
} // namespace Game
