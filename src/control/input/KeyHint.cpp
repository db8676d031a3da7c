#include "control/input/KeyHint.h"

#include "control/input/PlayerInput.h"
#include "engine/scene/GameObject.h"

REGISTER_TYPE(KeyHint)

void KeyHint::Update()
{
    const Ref<PlayerInput> input = PlayerInput::Instance();
    _key->SetActive(!input || !input->IsMobileInput());
}
