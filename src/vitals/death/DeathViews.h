#pragma once

#include "services/community/LeaderboardView.h"

class Image;
class Label;

// The screens of a death. Their templates hold everything that never changes.
namespace Game::Views
{
// Offers to let the player get up again, for an advert or for coins.
class DeathPlayerView : public ViewAnimateBase
{
public:
    void SetPlayerScore(int score);
    void SetCause(std::string_view cause);
    void SetResurrectGoldCostText(int coins);
    void SetBonusImage(std::string_view sprite);
    void SelectResurrectButton(bool isGold);
    void SetResurrectTime(float seconds, float share); // the time that is left

    Event<> OnGold;
    Event<> OnWatch;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _playerScore, _cause;
    Ref<Label> _resurrectGoldCostText;
    Ref<Image> _bonusItemIcon;
    Ref<GameObject> _watchButtonObj, _goldButtonObj;
    Ref<Image> _resurrectTime;
    Ref<Label> _resurrectSeconds;
};

// In the tutorial the player gets up for free.
class TutorialDeathPlayerView : public ViewAnimateBase
{
public:
    void SetCause(std::string_view cause);
    Event<> OnResurrect;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _cause;
};

// The end of a life: its statistics, and the button for the next one.
class LoseView : public ViewBase
{
public:
    struct Statistics
    {
        std::uint64_t totalDays = 0, days = 0; // on the island, and in this life
        std::uint32_t gathered = 0, crafted = 0, animals = 0, zombies = 0, skeletons = 0, barrels = 0;
    };
    const Ref<LeaderboardView>& Leaderboard() const { return _leaderboardView; }
    void SetStatistics(const Statistics& statistics);
    void SetSpriteRespawnPoint(bool isShelter);

    void ShowObjects(); // shows the panels, but not their texts

    Event<> OnRestart;
    Event<> OnSelectStatistics, OnSelectPlayer; // for panels to choose between; here all are shown at once

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<LeaderboardView> _leaderboardView;
    Ref<Label> _totalDaysOnIsland, _daysBySession, _gatharedResources, _craftedItems, _killedAnimal, _killedZombies,
        _killedSkeletons, _brokenBarrels;
    Ref<Image> _respawnPointIcon;
    std::string _shelterSprite, _palmSprite;
};

// Covers the screen with a colour. The game doesn't show it.
class DeathFaderView : public ViewBase
{
public:
    void SetColor(const Color& color);
    void Describe(Fields& fields) override { fields("_image", _image); }

private:
    Ref<Image> _image;
};
} // namespace Game::Views
