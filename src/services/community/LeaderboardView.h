#pragma once

#include "ui/views/ViewBase.h"

class Image;
class Label;

namespace Game::Views
{
// The player's own line of a leaderboard: a panel within another view. Nobody loads the scores of others, nor takes
// this one.
class LeaderboardView : public ViewBase
{
public:
    void SetPlayerName(std::string_view name);
    void SetUsernameIcon(std::string_view sprite);
    void SetPlayerScore(int score);

    void Describe(Fields& fields) override;

private:
    Ref<Label> _playerName;
    Ref<Label> _playerScore;
    Ref<Image> _usernameIcon;
};
} // namespace Game::Views
