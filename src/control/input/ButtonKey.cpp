#include "engine/input/Input.h"
#include "engine/input/Screen.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"

// Lets a key press the button that it stands on, and shows its name there: the mouse turns the view during play, and
// presses no buttons. The key works where a free pointer would.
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
        PointerData pointer = EventSystem::Current().MakePointerData();
        pointer.position = pointer.pressPosition = GetComponent<RectTransform>()->WorldRect().Center();
        const Ref<Graphic> there = Ui::Current().Raycast(pointer.position);
        if (there && EventSystem::FindHandler<IPointerClickHandler>(there->GetGameObject()) == GetGameObject())
            EventSystem::Execute<IPointerClickHandler>(GetGameObject(), pointer);
    }
    void Describe(Fields& fields) override
    {
        fields("key", _key);
        fields("_name", _name);
    }

private:
    void ShowName()
    {
        if (_name)
            _name->SetText(Input::Current().NameOf(_key));
    }

    Key _key = Key::None;
    Ref<Label> _name; // none where the key only explains
};
REGISTER_TYPE(ButtonKey)
