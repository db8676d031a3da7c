#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// The player's account on this device. A reset of the game keeps it.
class GameSparksModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        std::string _userName;
        bool _hasUserLogined = false;
        bool _hasUserDeviceLogined = false;
        bool _hasUserRegistered = false;
        std::string oldPassword; // for records of older versions; read, but never written
        void Describe(Fields& fields) override;
    };

    const std::string& UserName() const { return _data->_userName; }
    void SetUserName(std::string name);
    // Kept only in the system's key store. Without a key store, the password isn't remembered.
    std::string UserPass() const;
    void SetUserPass(const std::string& password) const;
    bool IsHasUserLogined() const { return _data->_hasUserLogined; }
    bool IsHasUserDeviceLogined() const { return _data->_hasUserDeviceLogined; } // the player was asked for a name
    bool IsHasUserRegistered() const { return _data->_hasUserRegistered; }
    bool IsKnown() const { return IsHasUserLogined() || IsHasUserDeviceLogined() || IsHasUserRegistered(); }
    void SetIsHasUserLogined(bool value);
    void SetIsHasUserDeviceLogined(bool value);
    void SetIsHasUserRegistered(bool value);
    void Logout(); // keeps the name

    // Whether a service stands behind the account. Without one, nobody is offered an account.
    bool HasService() const { return !_leaderboardId.empty(); }
    int MinPassLength() const { return _minPassLength; }
    const std::string& LeaderboardId() const { return _leaderboardId; }
    const std::string& ScorerKey() const { return _scorerKey; }
    const std::string& ScorerAttribute() const { return _scorerAttribute; }

    Event<> OnUserRegistered;
    Event<> OnUserLogined;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    void OnInited() override;

    std::shared_ptr<Data> _data = Share<Data>();
    std::string _leaderboardId, _scorerKey, _scorerAttribute; // for a leaderboard service, which the game doesn't have
    int _minPassLength = 6;
};
} // namespace Game::Models
