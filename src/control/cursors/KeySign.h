#pragma once

#include "control/cursors/RequiredItemRows.h"
#include "control/cursors/SignPlace.h"

class Collider;
class Image;

namespace Game::Views
{
// The sign of what the key uses though the player looks at something else, as at a tree. It stands beside that thing,
// which gets an outline. What the thing takes is shown, too.
class KeySign : public Component
{
public:
    // Called once a frame; none hides it.
    void Show(const Ref<Collider>& thing, const Vector3& player, const Camera& camera);
    const Ref<Collider>& Thing() const { return _thing; } // none while it is hidden

    void OnDisable() override;
    void Describe(Fields& fields) override { fields("_row", _row), fields("_icon", _icon); }

private:
    Ref<Collider> _thing;
    SignPlace _place;
    Ref<Image> _icon;
    Ref<RequiredItemView> _row; // copied for each item
    RequiredItemRows _rows;
};
} // namespace Game::Views
