#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// The small house that the player builds in the tutorial, part by part: which part is wanted next, and which are
// built.
class TutorialHouseModel : public Core::Storage::InitableModel
{
public:
    NAMED_ENUM_IN_CLASS(TutorialHousePart, None, Foundation, Walls, Roof, Door)

    class Data : public Core::Storage::DataBase
    {
    public:
        bool FoundationBuilded = false;
        bool WallsBuilded = false;
        bool RoofBuilded = false;
        bool DoorBuilded = false;
        void Describe(Fields& fields) override;
    };

    bool GetNeedBuildPart(TutorialHousePart part) const;
    void SetNeedBuildPart(TutorialHousePart part, bool value); // always raises its event
    Event<TutorialHousePart, bool> NeedBuildPartChanged;

    bool IsBuilded(TutorialHousePart part) const;
    void BuildPart(TutorialHousePart part);
    Event<TutorialHousePart> OnPartBuilded;

    void PlayerEnterConstructionZone() { OnPlayerEnterConstructionZone(); }
    Event<> OnPlayerEnterConstructionZone;

    // The cell of the building hot bar that holds the foundation.
    int SellectedCellFoundation() const { return _sellectedCellFoundation; }

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    std::array<bool, 5> _needBuild{}; // indexed by part
    int _sellectedCellFoundation = 0;
};
} // namespace Game::Models
