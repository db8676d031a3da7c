#pragma once

#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

namespace Game::Models
{
// The online community of the players.
class DiscordModel : public Component
{
public:
    const std::string& URL() const { return _url; } // empty: there is no button
    float Duration() const { return _duration; }    // seconds for which the button stays
    int DeathCount() const { return _deathCount; }  // after so many deaths, the button is shown from the start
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
    // Called by its animator.
    void ShowIdle();
    void HideImmediatly();
};
} // namespace Game::Views
