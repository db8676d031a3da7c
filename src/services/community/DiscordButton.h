#pragma once

#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

namespace Game::Models
{
// Where the players of the game meet.
class DiscordModel : public Component
{
public:
    const std::string& URL() const { return _url; } // none: there is no button
    float Duration() const { return _duration; }    // seconds for which the button stays
    int DeathCount() const { return _deathCount; }  // with so many deaths it is there from the start
    void Describe(Fields& fields) override;

private:
    std::string _url;
    float _duration = 20;
    int _deathCount = 3;
};

class DiscordButtonViewModel : public Component
{
public:
    void Click() { OnClick(); }
    Event<> OnClick;
};
} // namespace Game::Models

namespace Game::Views
{
// Invites the player to the community.
class DiscordButtonView : public ViewAnimateBase, public IPointerClickHandler
{
public:
    Event<> OnClick;
    void OnPointerClick(PointerData&) override { OnClick(); }
    // For its animator.
    void ShowIdle();
    void HideImmediatly();
};
} // namespace Game::Views
