/*
 * Fills the death screens with texts, numbers and pictures, and passes their clicks on. Values
 * come in through the setters; a click travels the other way, through a name in Methods to a
 * public event that a controller can listen to. Describe gives names to the labels, images and
 * objects that the setters write to. The views decide nothing about the death themselves.
 */
#include "vitals/death/DeathViews.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(DeathPlayerView)
REGISTER_TYPE(TutorialDeathPlayerView)
REGISTER_TYPE(LoseView)
REGISTER_TYPE(DeathFaderView)

void DeathPlayerView::SetPlayerScore(int score)
{
    _playerScore->SetText(std::to_string(score));
}

void DeathPlayerView::SetCause(std::string_view cause)
{
    _cause->SetText(cause);
}

void DeathPlayerView::SetResurrectGoldCostText(int coins)
{
    _resurrectGoldCostText->SetText(std::to_string(coins));
}

void DeathPlayerView::SetBonusImage(std::string_view sprite)
{
    _bonusItemIcon->SetSprite(sprite);
}

void DeathPlayerView::SelectResurrectButton(bool isGold)
{
    // The two calls take opposite values, so exactly one of the offers is switched on.
    _goldButtonObj->SetActive(isGold);
    _watchButtonObj->SetActive(!isGold);
}

void DeathPlayerView::SetResurrectTime(float seconds, float share)
{
    _resurrectTime->SetFillAmount(share);
    // Rounded up, so 4.2 seconds show as 5 and 0.3 as 1; 0 appears only when the time is over, not
    // a second early.
    _resurrectSeconds->SetText(std::to_string(static_cast<int>(std::ceil(seconds))));
}

void DeathPlayerView::Describe(Fields& fields)
{
    // The base describes its own fields first; without this call they would be left out.
    ViewAnimateBase::Describe(fields);
    fields("_playerScore", _playerScore);
    fields("_cause", _cause);
    fields("_resurrectGoldCostText", _resurrectGoldCostText);
    fields("_bonusItemIcon", _bonusItemIcon);
    fields("_watchButtonObj", _watchButtonObj);
    fields("_goldButtonObj", _goldButtonObj);
    fields("_resurrectTime", _resurrectTime);
    fields("_resurrectSeconds", _resurrectSeconds);
}

void DeathPlayerView::Methods(MethodList& list)
{
    ViewAnimateBase::Methods(list);
    // These names lead to OnGold and OnWatch, which DeathPlayerViewController answers by beginning
    // a purchase.
    list("Gold", &DeathPlayerView::OnGold);
    list("Watch", &DeathPlayerView::OnWatch);
}

void TutorialDeathPlayerView::SetCause(std::string_view cause)
{
    _cause->SetText(cause);
}

void TutorialDeathPlayerView::Describe(Fields& fields)
{
    ViewAnimateBase::Describe(fields);
    fields("_cause", _cause);
}

void TutorialDeathPlayerView::Methods(MethodList& list)
{
    ViewAnimateBase::Methods(list);
    list("Resurrect", &TutorialDeathPlayerView::OnResurrect);
}

// Writes bare numbers over the whole text of each label, so a caption needs a label of its own.
void LoseView::SetStatistics(const Statistics& statistics)
{
    _totalDaysOnIsland->SetText(std::to_string(statistics.totalDays));
    _daysBySession->SetText(std::to_string(statistics.days));
    _gatharedResources->SetText(std::to_string(statistics.gathered));
    _craftedItems->SetText(std::to_string(statistics.crafted));
    _killedAnimal->SetText(std::to_string(statistics.animals));
    _killedZombies->SetText(std::to_string(statistics.zombies));
    _killedSkeletons->SetText(std::to_string(statistics.skeletons));
    _brokenBarrels->SetText(std::to_string(statistics.barrels));
}

// Empties the eight labels that SetStatistics fills. It has to come before SetStatistics, or the
// numbers are wiped.
void LoseView::ShowObjects()
{
    for (const Ref<Label>& text :
         {_totalDaysOnIsland, _daysBySession, _gatharedResources, _craftedItems, _killedAnimal, _killedZombies,
          _killedSkeletons, _brokenBarrels})
        text->SetText("");
}

void LoseView::SetSpriteRespawnPoint(bool isShelter)
{
    // Both sprite names are described fields, so other pictures need no change here.
    _respawnPointIcon->SetSprite(isShelter ? _shelterSprite : _palmSprite);
}

void LoseView::Describe(Fields& fields)
{
    fields("_leaderboardView", _leaderboardView);
    fields("_totalDaysOnIsland", _totalDaysOnIsland);
    fields("_daysBySession", _daysBySession);
    fields("_gatharedResources", _gatharedResources);
    fields("_craftedItems", _craftedItems);
    fields("_killedAnimal", _killedAnimal);
    fields("_killedZombies", _killedZombies);
    fields("_killedSkeletons", _killedSkeletons);
    fields("_brokenBarrels", _brokenBarrels);
    fields("_respawnPointIcon", _respawnPointIcon);
    fields("_shelterSprite", _shelterSprite);
    fields("_palmSprite", _palmSprite);
}

void LoseView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Restart", &LoseView::OnRestart);
    list("SelectStatistics", &LoseView::OnSelectStatistics);
    list("SelectPlayer", &LoseView::OnSelectPlayer);
}

void DeathFaderView::SetColor(const Color& color)
{
    _image->SetColor(color);
}
} // namespace Game::Views
