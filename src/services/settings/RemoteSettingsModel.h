#pragma once

#include "core/ids/Ids.h"
#include "engine/scene/Component.h"
#include "services/settings/RemoteSettings.h"

#include <map>

namespace Game::Models
{
// How features are paid for, and a few rates. Ask at each use and keep nothing, since a value may change at any time:
//     _remoteSettingsModel->Get<RemoteSettings::CraftRemoteSettings>(RemoteSettingID::Craft).IsBoostGold
class RemoteSettingsModel : public Component
{
public:
    RemoteSettingsModel();

    // Throws std::bad_cast if the record is of another class.
    template <class T>
    T& Get(RemoteSettingID id) const
    {
        return dynamic_cast<T&>(*_mapRemoteSettings.at(id));
    }

private:
    std::map<RemoteSettingID, std::unique_ptr<RemoteSettingsBase>> _mapRemoteSettings;
};

// The settings that tell how the player pays for more cells of a loot container.
class ExpandRemoteSettings : public Component
{
public:
    // None if the container can't be expanded.
    RemoteSettingID Get(ExpandGroup group) const;
};
} // namespace Game::Models
