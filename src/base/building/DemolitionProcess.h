#pragma once

#include "engine/math/Vectors.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Component.h"
#include "world/objects/IData.h"

namespace Framewright::Runtimes
{
class PartBehaviour;
}

namespace Game
{
// Whether a thing stands on the ground or on a construction. That is found out once, and saved.
class DemolitionProcessModel : public Component, public IData
{
public:
    NAMED_ENUM_IN_CLASS(PlaceType, None, OnGround, OnConstruction)

    class Data : public Core::Storage::DataBase
    {
    public:
        PlaceType PlacedOn = PlaceType::None;
        void Describe(Fields& fields) override;
    };

    PlaceType PlacedOn() const { return _data->PlacedOn; }
    void SetPlacedOn(PlaceType place);
    void PlaceAnew(); // after the thing was moved
    Event<> OnDataLoaded;

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;
    void OnEnable() override;
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    void Load();

    std::shared_ptr<Data> _data = Share<Data>();
};

// Destroys a thing that stands on a construction as soon as no part of the construction is left below it. A house of
// the village is one, too: things can stand on its floor and on the benches before it.
class DemolitionProcessController : public Component
{
public:
    static inline Event<> OnHouseGone; // fallen, or moved elsewhere
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void Settle();
    void OnDestroyedPart(Framewright::Runtimes::PartBehaviour&) { RequestCheck(); }
    void RequestCheck();
    Routine Check();
    bool StandsOnConstruction() const;
    bool StandsOnGround() const;

    Ref<DemolitionProcessModel> _demolitionProcessModel;
    LayerMask _overlapMask; // of constructions
    Vector3 _overlapBoxPosition;
    Vector3 _overlapBoxSize; // half the size
    bool _isChecking = false;
};
} // namespace Game
