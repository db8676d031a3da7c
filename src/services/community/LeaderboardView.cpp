#include "services/community/LeaderboardView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(LeaderboardView)

void LeaderboardView::SetPlayerName(std::string_view name)
{
    _playerName->SetText(name);
}

void LeaderboardView::SetUsernameIcon(std::string_view sprite)
{
    _usernameIcon->SetSprite(sprite);
}

void LeaderboardView::SetPlayerScore(int score)
{
    _playerScore->SetText(std::to_string(score));
}

void LeaderboardView::Describe(Fields& fields)
{
    fields("_playerName", _playerName);
    fields("_playerScore", _playerScore);
    fields("_usernameIcon", _usernameIcon);
}
} // namespace Game::Views
