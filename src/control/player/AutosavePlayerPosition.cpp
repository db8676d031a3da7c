#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "engine/scene/Asset.h"

namespace Game
{
// How often the player's place is saved.
class PlayerAutosaveConfig : public Asset
{
public:
    float AutosaveInterval = 10; // seconds of game time
    bool AutosaveEnabled = true;
    void Describe(Fields& fields) override
    {
        fields("AutosaveInterval", AutosaveInterval);
        fields("AutosaveEnabled", AutosaveEnabled);
    }
};
REGISTER_TYPE(PlayerAutosaveConfig)

// On the player. Saves the player's place regularly, and when the game ends.
class AutosavePlayerPosition : public Component
{
public:
    void OnEnable() override { Listen(Application::Current().OnLeave, &AutosavePlayerPosition::Save); }
    void Update() override
    {
        _timeSinceLastSave += Time::DeltaTime();
        if (_timeSinceLastSave >= _playerAutosaveConfig->AutosaveInterval)
            Save();
    }
    void Describe(Fields& fields) override { fields("_playerAutosaveConfig", _playerAutosaveConfig); }

private:
    void Save()
    {
        _timeSinceLastSave = 0;
        // Before the world is loaded, the player isn't at the right place yet. Who is dead, or looks at a window from
        // the first moment on, would wake a little higher after each load.
        const auto player = Core::Model<Sundrift::PlayerEventHandler>();
        if (_playerAutosaveConfig->AutosaveEnabled && !Core::Model<Models::PlayerScenesModel>()->IsPlayerHeld() &&
            !player->HangsAboveSavedPlace())
            player->SaveCurrentPlayerPosition();
    }

    Ref<PlayerAutosaveConfig> _playerAutosaveConfig;
    float _timeSinceLastSave = 0;
};
REGISTER_TYPE(AutosavePlayerPosition)
} // namespace Game
