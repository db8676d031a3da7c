#pragma once

#include "world/mineables/MineableObject.h"

class Mesh;
namespace Game::Models
{
class TreasureHuntModel;
}

namespace Game
{
class GroundDecal;

// A spot that may hold the treasure. One blow with a shovel opens it.
class TreasureHuntDiggingPlace : public Sundrift::MineableObject
{
public:
    void ShowDigged(int index, const Ref<Models::TreasureHuntModel>& model);
    void SetAimed(bool isAimed);
    void BakeMesh(); // lays the mesh and its collider onto the ground
    void ShowTreasure() const;

    void OnToolHit(
        const Ray& cameraRay, const RaycastHit& hitInfo,
        const std::vector<Sundrift::ExtractionSetting>& settings) override;
    void Describe(Fields& fields) override;

private:
    Ref<GameObject> diggedPlace;
    Ref<GameObject> _mound;     // shown until the spot is dug up
    Ref<GameObject> alivePlace; // shown while the player aims at it
    Ref<Collider> _collider;    // a MeshCollider gets the shape of the cross; rounder colliders are easier to hit
    Ref<GroundDecal> digPlaceDecal, alivePlaceDecal;
    Ref<GameObject> _treasure; // a template that stays where the treasure was, as the place itself disappears
    std::shared_ptr<Mesh> _colliderMesh;
    int index = -1;
    Ref<Models::TreasureHuntModel> _model;
};

// A place on the map: a few spots to dig, one of which holds the treasure. Players without a shovel see nothing.
class TreasureHuntPlace : public Component
{
public:
    void Show(const Ref<Models::TreasureHuntModel>& model);
    void Hide();
    void BakeMesh();
    const std::vector<Ref<TreasureHuntDiggingPlace>>& DigPoints() const { return digPoints; }
    void Describe(Fields& fields) override;

private:
    void OnEnterNearZone(bool isNear, bool withShovel);

    std::vector<Ref<TreasureHuntDiggingPlace>> digPoints; // save files contain their indices
    Ref<GroundDecal> placeDecal;
    Ref<Models::TreasureHuntModel> _model; // none while the place is hidden
    bool _isBaked = false;
};

// All places. Save files contain their indices.
class TreasureHuntPlacesProvider : public Component
{
public:
    const Ref<TreasureHuntPlace>& Item(int index) const { return places.at(static_cast<std::size_t>(index)); }
    int Count() const { return static_cast<int>(places.size()); }
    void Describe(Fields& fields) override { fields("places", places); }

private:
    std::vector<Ref<TreasureHuntPlace>> places;
};
} // namespace Game
