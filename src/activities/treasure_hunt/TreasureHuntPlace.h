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

// A spot where the treasure may lie. One blow with a shovel opens it.
class TreasureHuntDiggingPlace : public Sundrift::MineableObject
{
public:
    void ShowDigged(int index, const Ref<Models::TreasureHuntModel>& model);
    void SetAimed(bool isAimed);
    void BakeMesh(); // lays it and its collider on the ground

    void OnToolHit(
        const Ray& cameraRay, const RaycastHit& hitInfo,
        const std::vector<Sundrift::ExtractionSetting>& settings) override;
    void Describe(Fields& fields) override;

private:
    Ref<GameObject> diggedPlace;
    Ref<GameObject> _mound;     // there until it is dug
    Ref<GameObject> alivePlace; // shown under the player's aim
    Ref<Collider> _collider;    // a MeshCollider gets the form of the cross; rounder ones are easier to hit
    Ref<GroundDecal> digPlaceDecal, alivePlaceDecal;
    std::shared_ptr<Mesh> _colliderMesh;
    int index = -1;
    Ref<Models::TreasureHuntModel> _model;
};

// Where a map may lead: a few spots to dig, of which one holds the treasure. Who has no shovel sees nothing.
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

    std::vector<Ref<TreasureHuntDiggingPlace>> digPoints; // their order is saved
    Ref<GroundDecal> placeDecal;
    Ref<Models::TreasureHuntModel> _model; // while it is shown
    bool _isBaked = false;
};

// All of them; their order is saved.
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
