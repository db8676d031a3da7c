#pragma once

#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

namespace Game::Models
{
// Where the players of the game meet.
class DiscordModel : public Component
{
public:
    const std::string& URL() const { return _url; }
    void Describe(Fields& fields) override { fields("_url", _url); }

private:
    std::string _url;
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
};
} // namespace Game::Views
