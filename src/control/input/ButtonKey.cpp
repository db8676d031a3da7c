#include "core/ids/LayerID.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/InputModel.h"
#include "core/ModelsSystem.h"
#include "engine/input/Input.h"
#include "engine/input/Screen.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"

// Lets a key press the button that it stands on, and shows its name there: the mouse turns the view during play, and
// presses no buttons. The key works where a free pointer would, and beside the player's own windows, such as his bag:
// the button still shines there. It doesn't work under a popup, nor while a lesson darkens the screen.
class ButtonKey : public Component
{
public:
    void OnEnable() override
    {
        Listen(Input::Current().OnChangeKeyNames, &ButtonKey::ShowName);
        ShowName();
    }
    void Update() override
    {
        if (!Input::Current().IsPressed(_key))
            return;
        const auto views = Game::Views::ViewsSystem::Instance();
        const Ref<Game::Views::IView> top = Core::Model<Game::Models::ViewsStateModel>()->TopView();
        if (top && views->Config(top).ViewConfigID == _window)
            return Core::Model<Game::Models::InputModel>()->Input(PlayerActions::UIMenu_B);
        PointerData pointer = EventSystem::Current().MakePointerData();
        pointer.position = pointer.pressPosition = GetComponent<RectTransform>()->WorldRect().Center();
        const Ref<Graphic> there = Ui::Current().Raycast(pointer.position);
        if (!there)
            return;
        const bool isUnderWindow = top && views->Config(top).LayerID == LayerID::Window &&
                                   there->GetTransform().IsChildOf(dynamic_cast<Component&>(*top).GetTransform());
        if (isUnderWindow || EventSystem::FindHandler<IPointerClickHandler>(there->GetGameObject()) == GetGameObject())
            EventSystem::Execute<IPointerClickHandler>(GetGameObject(), pointer);
    }
    void Describe(Fields& fields) override
    {
        fields("key", _key);
        fields("_name", _name);
        fields("window", _window);
    }

private:
    void ShowName()
    {
        if (_name)
            _name->SetText(Input::Current().NameOf(_key));
    }

    Key _key = Key::None;
    Ref<Label> _name;                          // none where the key only explains
    ViewConfigID _window = ViewConfigID::None; // that the button opens; the key also closes it
};
REGISTER_TYPE(ButtonKey)
