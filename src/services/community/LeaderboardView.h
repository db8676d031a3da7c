#pragma once

#include "ui/views/ViewBase.h"

class Button;
class Image;
class Label;

namespace Game::Views
{
// A player's place in a leaderboard.
struct PlayerData
{
    bool IsLocal = false;
    std::string Name;
    std::string Icon; // sprite
    int Score = 0, OldScore = 0;
    int Rank = 0, OldRank = 0;
};

// One row of a leaderboard.
class PlayerDataView : public ViewBase
{
public:
    void SetActiveCrown(bool isActive); // shows or hides the picture, but not its children
    void SetCrownIcon(std::string_view sprite);
    void SetActiveHighlight(bool isActive);
    void SetPlace(int place) { SetPlaceString(std::to_string(place)); }
    void SetPlaceString(std::string_view place);
    void SetPlayerName(std::string_view name);
    void SetPlayerIcon(std::string_view sprite);
    void SetPlayerScore(int score);
    void SetPlaceObjectScale(float scale);
    void SetScoreObjectScale(float scale);
    void SetPlayerData(const PlayerData& data); // name and score

    void Describe(Fields& fields) override;

private:
    Ref<Image> _crownIcon;
    Ref<GameObject> _crownObject;
    Ref<Label> _place, _playerName, _score;
    Ref<Image> _playerIcon;
    Ref<Transform> _placeObject, _scoreObject;
    Ref<GameObject> _highlight;
};

// A panel within another view: the player's own name and score, and rows for other players. The game has no leaderboard
// service, so only the player's own row is filled.
class LeaderboardView : public ViewBase
{
public:
    const std::vector<Ref<PlayerDataView>>& DataViews() const { return _dataViews; }
    void SetPlayerName(std::string_view name);
    void SetUsernameIcon(std::string_view sprite);
    void SetPlayerScore(int score);
    void SetScoreObjectScale(float scale);
    void ShowUsernameIcon(bool isShown);
    void ShowLogoutButton(bool isShown);
    void ShowSubmitButton(bool isShown);
    void SetTextPlayerScore(std::string_view text);
    void SetTextSubmitButton(std::string_view text);
    const std::string& GoldCrown() const { return _goldCrown; }
    const std::string& SilverCrown() const { return _silverCrown; }
    const std::string& BronzeCrown() const { return _bronzeCrown; }

    Event<> OnShowLeaderboard;
    Event<> OnGameSparksRegister;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    std::vector<Ref<PlayerDataView>> _dataViews;
    Ref<Label> _playerName, _playerScore, _playerScoreText, _submitButtonText;
    Ref<Transform> _playerScoreObject;
    Ref<Image> _usernameIcon;
    Ref<Button> _logoutButton, _submitButton;
    std::string _goldCrown, _silverCrown, _bronzeCrown; // sprites
};
} // namespace Game::Views
