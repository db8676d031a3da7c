/*
 * Holds two saved flags about tutorials and passes on news of mined items. The getters and setters
 * work on one shared Data object, which DataBase also hands to the base class, so both sides see
 * the same values.
 */
#pragma once

#include "engine/object/Event.h"
#include "persistence/InitableModel.h"

namespace Game
{
class ItemData;
}

namespace Game::Models
{
// Whether the player has been shown how to cut wood and how to break stone.
class MineableObjectsModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        void Describe(Fields& fields) override;
        void SetHasWoodTutorialShown(bool value);
        void SetHasStoneTutorialShown(bool value);

        // Both flags start as true, so the player counts as knowing the tools until a flag is
        // cleared.
        bool _hasWoodTutorialShown = true;
        bool _hasStoneTutorialShown = true;
    };

    bool HasWoodTutorialShown() const { return _data->_hasWoodTutorialShown; }
    void SetHasWoodTutorialShown(bool value) { _data->SetHasWoodTutorialShown(value); }
    bool HasStoneTutorialShown() const { return _data->_hasStoneTutorialShown; }
    void SetHasStoneTutorialShown(bool value) { _data->SetHasStoneTutorialShown(value); }
    bool HasAllTutorialsShown() const { return HasWoodTutorialShown() && HasStoneTutorialShown(); }

    // Only raises the event; nothing is stored or counted here.
    void Mine(const ItemData& item, int count) { OnMine(item, count); }
    Event<const ItemData&, int> OnMine;

    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
