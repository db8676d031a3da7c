/*
 * Holds a shelter's saved state and announces its purchase and changes of level. Saved values are
 * changed inside WriteData before the events go out, so listeners read the new ones. An upgrade
 * has two steps: Upgrade raises the level and sends OnPreUpgrade, and Upgraded later sends
 * OnUpgrade and ends the wait.
 */
#include "base/shelter/ShelterModel.h"

#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "crafting/craft/CraftViewModel.h"
#include "engine/scene/GameEvent.h"
#include "ui/audio/AudioSystem.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
void ShelterCost::Describe(Fields& fields)
{
    fields("Name", Name);
    fields("Count", Count);
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(ShelterModel, Order::Model)
REGISTER_TYPE_AS("ShelterModel.Data", ShelterModel::Data)
REGISTER_TYPE(ShelterModelsProvider, Order::Model)

void ShelterModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Level", Level);
    fields("StartAliveTimeTicks", StartAliveTimeTicks);
    fields("StartAliveEnviroTicks", StartAliveEnviroTicks);
    fields("AttacksOver", AttacksOver);
}

void ShelterModel::SetLevel(int level)
{
    _data->WriteData([&] { _data->Level = level; });
    RaiseLevelChanged();
}

void ShelterModel::SetAttacksOver(int count)
{
    _data->WriteData([&] { _data->AttacksOver = count; });
}

void ShelterModel::Buy(std::uint64_t timeTicks)
{
    _data->WriteData(
        [&]
        {
            // The attacks are counted from this purchase, so the count restarts with the clocks.
            // The level stays as it is.
            _data->StartAliveTimeTicks = timeTicks;
            _data->StartAliveEnviroTicks = Core::Model<GameTimeModel>()->EnviroTicks();
            _data->AttacksOver = 0;
        });
    OnBuy();
    RaiseCraftLevel();
    RaiseLevelChanged();
}

void ShelterModel::Upgrade()
{
    // The level must be below LevelMax, as the sum isn't capped here.
    SetLevel(Level() + 1);
    OnPreUpgrade();
    RaiseCraftLevel();
    AudioSystem::Instance()->PlayOnce(AudioID::ObjectiveCompleate);
}

void ShelterModel::Temp_SetLevel(int level)
{
    SetLevel(level);
    OnUpgrade();
}

void ShelterModel::Upgraded()
{
    OnUpgrade();
    // The flag falls after the event, so listeners of OnUpgrade still see it as it was.
    _isChangeLevel = false;
}

void ShelterModel::RaiseLevelChanged() const
{
    if (_gameEventShelterLevelChanged)
        _gameEventShelterLevelChanged->Raise();
}

void ShelterModel::RaiseCraftLevel() const
{
    const auto craft = Core::Model<CraftViewModel>();
    // The maximum only grows here: a shelter at level 2 leaves a maximum of 3 alone, and one at
    // level 4 raises it to 4.
    if (craft->ShelterLevelMax() < Level())
        craft->SetShelterMax(Level());
}

void ShelterModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("ShelterID", _shelterID);
    fields("NameKeyID", _nameKeyID);
    fields("CostBuy", _costBuy);
    fields("CostUpgrades", _costUpgrades);
    fields("CoinsReward", _coinsReward);
    fields("SpawnConins", _spawnConins);
    fields("CoinsDropPosition", _coinsDropPosition);
    fields("_gameEventShelterLevelChanged", _gameEventShelterLevelChanged);
}
} // namespace Game::Models
