/*
 * Covers a jump of the player with a fade to black and back, and offers an activatable that halts
 * the player on the spot. The controller starts the fade when its view is shown and hides the view
 * when the fade has ended. The fade only covers the screen; it doesn't move anybody.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/object/Injected.h"
#include "engine/physics/CharacterController.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "world/activators/Activatable.h"

namespace Game
{
namespace Views
{
// The screen goes dark while the player is taken elsewhere.
class TeleportEffectView : public ViewBase
{
public:
    // The callback is a method of the owner and runs after the whole sequence, when the screen is
    // clear again.
    template <class Owner>
    void PlayFadeAimation(Owner& owner, void (Owner::*callback)())
    {
        const Color black(0, 0, 0, 1), clear(0, 0, 0, 0);
        const auto fadeTo = [this](const Color& color) -> Tween&
        { return Tween::To(*backgroundImage, &Graphic::GetColor, &Graphic::SetColor, color, fadeTime); };
        // Begins from clear, even if an earlier fade was cut short and left the image dark.
        backgroundImage->SetColor(clear);
        Tween& fade = Tween::Sequence(*this).SetUnscaled(); // windows stop the game's time
        // With the default values this takes 0.2 + 1 + 0.2 = 1.4 seconds, and the screen is fully
        // black from 0.2 to 1.2.
        fade.Append(fadeTo(black)).Append(Tween::Wait(*this, waitTime)).Append(fadeTo(clear));
        fade.OnComplete<Owner>(&owner, callback);
    }
    void Describe(Fields& fields) override
    {
        fields("backgroundImage", backgroundImage);
        fields("fadeTime", fadeTime);
        fields("waitTime", waitTime);
    }

private:
    Ref<Image> backgroundImage;
    float fadeTime = 0.2f;
    float waitTime = 1;
};
REGISTER_TYPE(TeleportEffectView)

class TeleportEffectViewController : public ViewControllerBase<TeleportEffectView>
{
protected:
    void Show() override { View()->PlayFadeAimation(*this, &TeleportEffectViewController::OnFaded); }

private:
    // Closes the view that Show began with; without this the clear image would stay open over the
    // game.
    void OnFaded() { _viewsSystem->Hide(View()); }

    Injected<ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(TeleportEffectViewController)
} // namespace Views

// Stops the player where they are.
class TeleportPlayerToInitPoint : public Activatable
{
public:
    // The place stays the same. As in Teleport, an empty move comes before the position is set, so
    // that the controller forgets its ground.
    void OnActivate() override
    {
        const auto player = Core::Model<Sundrift::PlayerEventHandler>();
        player->GetComponent<CharacterController>()->Move({});
        player->SetPosition(player->GetTransform().Position()); // setting a position stops all movement
    }
};
REGISTER_TYPE(TeleportPlayerToInitPoint)
} // namespace Game
