/*
 * Stores the player's account state in a saved record, and the password apart from it in the
 * system's key store. The setters change the record through WriteData; those for login and
 * registration then raise their event if the new value is true. When a loaded record still holds a
 * password, OnInited moves it to the key store and saves the record without it.
 */
#include "services/account/GameSparksModel.h"

#include "core/Order.h"
#include "engine/device/KeyStore.h"

namespace Game::Models
{
REGISTER_TYPE(GameSparksModel, Order::Model)
REGISTER_TYPE_AS("GameSparksModel.Data", GameSparksModel::Data)

namespace
{
constexpr const char* passwordKey = "account";
}

void GameSparksModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("_userName", _userName);
    fields("_hasUserLogined", _hasUserLogined);
    fields("_hasUserDeviceLogined", _hasUserDeviceLogined);
    fields("_hasUserRegistered", _hasUserRegistered);
    // Writing skips this field, so a saved record never gets a password, while an older one can
    // still hand its own over to OnInited.
    if (fields.IsReading())
        fields("_userPass", oldPassword);
}

void GameSparksModel::OnInited()
{
    if (_data->oldPassword.empty())
        return;
    SetUserPass(std::exchange(_data->oldPassword, {}));
    _data->ChangeData();
    SaveData(); // removes the password from the file at once
}

void GameSparksModel::SetUserName(std::string name)
{
    _data->WriteData([&] { _data->_userName = std::move(name); });
}

std::string GameSparksModel::UserPass() const
{
    return KeyStore::Current().Get(passwordKey);
}

void GameSparksModel::SetUserPass(const std::string& password) const
{
    KeyStore::Current().Set(passwordKey, password);
}

void GameSparksModel::SetIsHasUserLogined(bool value)
{
    // The event follows the write, so listeners already read the new value. Setting true twice
    // raises it twice.
    _data->WriteData([&] { _data->_hasUserLogined = value; });
    if (value)
        OnUserLogined();
}

void GameSparksModel::SetIsHasUserDeviceLogined(bool value)
{
    _data->WriteData([&] { _data->_hasUserDeviceLogined = value; });
}

void GameSparksModel::SetIsHasUserRegistered(bool value)
{
    _data->WriteData([&] { _data->_hasUserRegistered = value; });
    if (value)
        OnUserRegistered();
}

void GameSparksModel::Logout()
{
    // _hasUserDeviceLogined isn't touched, so a player who once confirmed a name stays known after
    // a logout and doesn't get the start screen again.
    SetUserPass("");
    SetIsHasUserLogined(false);
    SetIsHasUserRegistered(false);
}

void GameSparksModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_leaderboardId", _leaderboardId);
    fields("_scorerKey", _scorerKey);
    fields("_scorerAttribute", _scorerAttribute);
    fields("_minPassLength", _minPassLength);
}
} // namespace Game::Models
