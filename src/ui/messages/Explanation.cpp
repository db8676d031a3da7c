#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/ui/PointerEvents.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game::Views
{
// Tells what a thing in a window is for when it is pressed. For things that do nothing else, as a counter.
class Explanation : public Component, public IPointerClickHandler
{
public:
    void OnPointerClick(PointerData& pointer) override
    {
        if (pointer.button == MouseButton::Left)
            Core::Model<Models::SpesialMessagesModel>()->Refuse(_icon, _title, _text);
    }
    void Describe(Fields& fields) override
    {
        fields("icon", _icon);
        fields("title", _title);
        fields("text", _text);
    }

private:
    std::string _icon;
    LocalizationKeyID _title{}, _text{};
};
REGISTER_TYPE(Explanation)
} // namespace Game::Views
