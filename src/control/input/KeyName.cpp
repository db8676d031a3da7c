#include "engine/input/Input.h"
#include "engine/ui/Label.h"

// Sets the Label on its object to the name that a key has on the player's keyboard.
class KeyName : public Component
{
public:
    void OnEnable() override
    {
        Listen(Input::Current().OnChangeKeyNames, &KeyName::Show);
        Show();
    }
    void Describe(Fields& fields) override { fields("key", _key); }

private:
    void Show() { GetComponent<Label>()->SetText(Input::Current().NameOf(_key)); }

    Key _key = Key::None;
};
REGISTER_TYPE(KeyName)
