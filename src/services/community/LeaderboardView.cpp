/*
 * Writes the values it is given into the labels, pictures and objects of a leaderboard panel and
 * its rows. Nothing here sorts rows, works out a rank or chooses a crown: a caller takes the rows
 * from DataViews and sets each part itself. The panel's two events go the other way and tell
 * listeners what was asked for.
 */
#include "services/community/LeaderboardView.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace Game::Views
{
REGISTER_TYPE(PlayerDataView)
REGISTER_TYPE(LeaderboardView)

void PlayerDataView::SetActiveCrown(bool isActive)
{
    // Only the Image component is switched, so the crown's object stays active.
    // SetActiveHighlight, in contrast, switches its whole object.
    _crownObject->GetComponent<Image>()->SetEnabled(isActive);
}
void PlayerDataView::SetCrownIcon(std::string_view sprite)
{
    _crownIcon->SetSprite(sprite);
}
void PlayerDataView::SetActiveHighlight(bool isActive)
{
    _highlight->SetActive(isActive);
}
void PlayerDataView::SetPlaceString(std::string_view place)
{
    _place->SetText(place);
}
void PlayerDataView::SetPlayerName(std::string_view name)
{
    _playerName->SetText(name);
}
void PlayerDataView::SetPlayerIcon(std::string_view sprite)
{
    _playerIcon->SetSprite(sprite);
}
void PlayerDataView::SetPlayerScore(int score)
{
    _score->SetText(std::to_string(score));
}
void PlayerDataView::SetPlaceObjectScale(float scale)
{
    _placeObject->SetLocalScale(Vector3(scale));
}
void PlayerDataView::SetScoreObjectScale(float scale)
{
    _scoreObject->SetLocalScale(Vector3(scale));
}
void PlayerDataView::SetPlayerData(const PlayerData& data)
{
    // The rest of PlayerData is not used. A row filled again for another player keeps its old
    // icon, place, crown and highlight until the caller sets them too.
    SetPlayerName(data.Name);
    SetPlayerScore(data.Score);
}

void PlayerDataView::Describe(Fields& fields)
{
    fields("_crownIcon", _crownIcon);
    fields("_crownObject", _crownObject);
    fields("_place", _place);
    fields("_playerName", _playerName);
    fields("_score", _score);
    fields("_playerIcon", _playerIcon);
    fields("_placeObject", _placeObject);
    fields("_scoreObject", _scoreObject);
    fields("_highlight", _highlight);
}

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
    // This label holds the number; SetTextPlayerScore writes to a separate label, so neither call
    // overwrites the other.
    _playerScore->SetText(std::to_string(score));
}
void LeaderboardView::SetScoreObjectScale(float scale)
{
    _playerScoreObject->SetLocalScale(Vector3(scale));
}
void LeaderboardView::ShowUsernameIcon(bool isShown)
{
    // Works on the icon's whole object, so its children disappear with it.
    _usernameIcon->GetGameObject().SetActive(isShown);
}
void LeaderboardView::ShowLogoutButton(bool isShown)
{
    _logoutButton->GetGameObject().SetActive(isShown);
}
void LeaderboardView::ShowSubmitButton(bool isShown)
{
    _submitButton->GetGameObject().SetActive(isShown);
}
void LeaderboardView::SetTextPlayerScore(std::string_view text)
{
    _playerScoreText->SetText(text);
}
void LeaderboardView::SetTextSubmitButton(std::string_view text)
{
    _submitButtonText->SetText(text);
}

void LeaderboardView::Describe(Fields& fields)
{
    fields("_dataViews", _dataViews);
    fields("_playerName", _playerName);
    fields("_playerScore", _playerScore);
    fields("_playerScoreText", _playerScoreText);
    fields("_submitButtonText", _submitButtonText);
    fields("_playerScoreObject", _playerScoreObject);
    fields("_usernameIcon", _usernameIcon);
    fields("_logoutButton", _logoutButton);
    fields("_submitButton", _submitButton);
    // The panel only stores the crown sprites. A caller reads them and hands the right one to a
    // row's SetCrownIcon.
    fields("_goldCrown", _goldCrown);
    fields("_silverCrown", _silverCrown);
    fields("_bronzeCrown", _bronzeCrown);
}

void LeaderboardView::Methods(MethodList& list)
{
    // The base class adds its own names first; without this call they would be missing from the
    // list. The entries below tie a name straight to an event, with no method between.
    ViewBase::Methods(list);
    list("ShowLeaderboard", &LeaderboardView::OnShowLeaderboard);
    list("GameSparksRegister", &LeaderboardView::OnGameSparksRegister);
}
} // namespace Game::Views
