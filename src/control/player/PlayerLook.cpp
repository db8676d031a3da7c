#include "core/ModelsSystem.h"
#include "creatures/Outfit.h"
#include "vitals/death/PlayerProfileModel.h"

namespace Game
{
// Gives the player's figure the looks that were chosen on the start screen.
class PlayerLook : public Component
{
public:
    void OnEnable() override
    {
        _profile = Core::Model<Models::PlayerProfileModel>();
        Listen(_profile->OnChangeGender, &PlayerLook::Show);
        Show();
    }
    void Describe(Fields& fields) override
    {
        fields("_man", _man);
        fields("_woman", _woman);
    }

private:
    void Show() { GetComponent<FigureOutfit>()->Wear(_profile->PlayerGender() ? _man : _woman); }

    Ref<Outfit> _man, _woman;
    Ref<Models::PlayerProfileModel> _profile;
};
REGISTER_TYPE(PlayerLook)
} // namespace Game
