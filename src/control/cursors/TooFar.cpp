/*
 * Explains to the player why an attempt on a thing came to nothing. The Tell functions choose the
 * words from where the thing is or what components it has, pass them with its name to the messages
 * model, and then outline it in red. The outline is a component added to each visible renderer,
 * which counts down by itself and is reused if the thing is refused again meanwhile.
 */
#include "control/cursors/TooFar.h"

#include "control/look/AimRay.h"
#include "control/look/SeenParts.h"
#include "control/look/ThingName.h"
#include "control/look/UsableThings.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Outline.h"
#include "engine/render/Renderer.h"
#include "engine/text/Format.h"
#include "engine/time/Time.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
// Vanishes by itself. Has its own type, as the object may also get the outline of what the player looks at.
class FarOutline : public Outline
{
public:
    // Each call moves the end to two seconds from now, so a refusal 1.5 seconds after the first
    // keeps the outline for 3.5 seconds in all. Unscaled time lets it run out even when the time
    // scale is 0.
    void Renew()
    {
        constexpr double shown = 2; // seconds
        _end = Time::UnscaledNow() + shown;
    }
    void Update() override
    {
        if (Time::UnscaledNow() > _end)
            Destroy(*this);
    }

private:
    double _end = 0; // unscaled
};
REGISTER_TYPE(FarOutline)

void OutlineRefused(const Component& thing)
{
    constexpr int red = 3; // what can be used from here has a yellow one
    for (const Ref<Renderer>& look : SeenParts(thing))
    {
        // An outline left from an earlier refusal is renewed, so that a renderer doesn't collect
        // several of them.
        Ref<FarOutline> outline = look->GetComponent<FarOutline>();
        if (!outline)
            outline = look->GetGameObject().AddComponent<FarOutline>();
        outline->color = red;
        outline->isOnTop = true;
        outline->Renew();
    }
}

void TellAbout(const Component& thing, const std::string& icon, LocalizationKeyID why, LocalizationKeyID help)
{
    Core::Model<Models::SpesialMessagesModel>()->RefuseAbout(NameOfThing(thing.GetGameObject()), icon, why, help);
    OutlineRefused(thing);
}

// Whether a wall right before the player keeps him from stepping closer. He can walk round anything narrower.
static bool IsBehindWall(const Collider& thing)
{
    // All three level rays, 30 degrees apart, must hit something other than the thing within 2.5
    // m. A post that stops just the middle one is no wall. A flat wall straight ahead counts up to
    // about 2.17 m (2.5 * cos 30), as the outer rays meet it at a slant. Terrain and triggers
    // don't block.
    constexpr float before = 2.5f, aside = 30; // metres, degrees
    const Vector3 chest = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position() + Math::Up;
    const Vector3 way = (thing.GetBounds().center - chest) * Vector3(1, 0, 1);
    return std::ranges::all_of(
        std::array{-aside, 0.0f, aside},
        [&](float turn)
        {
            RaycastHit hit;
            const Ray ray{chest, Math::FromEuler(0, turn, 0) * Math::Normalize(way)};
            return Physics::Raycast(ray, hit, before, Layers::Visible & ~(1 << Layers::Terrain), Triggers::Ignore) &&
                   hit.collider != Ref(thing);
        });
}

void TellTooFar(const Collider& thing)
{
    if (IsBehindWall(thing))
        TellAbout(thing, "hand", LocalizationKeyID::Why_Lever);
    else
        TellAbout(thing, "hand", LocalizationKeyID::Why_TooFar, LocalizationKeyID::Why_TooFar_Help);
}

void TellToTurn(const Collider& thing)
{
    // At 120 degrees the thing is called behind him, at 90 at his side; the help is the same for
    // both.
    constexpr float behind = 100; // degrees
    const Transform& player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform();
    const bool isBehind = UsableThings::Aside(player, AimRay(player), thing) > behind;
    TellAbout(
        thing, "hand", isBehind ? LocalizationKeyID::Why_Behind : LocalizationKeyID::Why_AtSide,
        LocalizationKeyID::Why_Behind_Help);
}

void TellOfKey(const Collider& thing)
{
    using enum LocalizationKeyID;
    constexpr float asTree = 1.5f; // metres high
    const auto textOf = [](LocalizationKeyID key) { return Core::Model<Models::LocalizationModel>()->GetString(key); };
    const bool isTaken = thing.GetComponent<ItemPickup>() || thing.GetComponent<ItemPickUpTimeDelayController>();
    const auto look = thing.GetComponent<Renderer>();
    // Height alone isn't enough: a thing 2 m high gets the extra help if it can also be taken, and
    // one that is merely applied doesn't.
    const bool isFelled = isTaken && look && look->GetBounds().Size().y > asTree; // he tries to
    Core::Model<Models::SpesialMessagesModel>()->RefuseAbout(
        NameOfThing(thing.GetGameObject()), "hand",
        KeyWithWords(Key::E, textOf(isTaken ? LootBoxMenu_TakeBtn : InventoryMenu_ApplyBtn)),
        isFelled ? textOf(Why_PiratePalm_Help) : "");
    OutlineRefused(thing);
}

std::string KeyWithWords(Key key, const std::string& words)
{
    return Text::Format("{0}: {1}", std::string(Input::Current().NameOf(key)), words);
}
} // namespace Game
