/*
 * Chooses between the two hints anew in each update, and takes the key's while there is no
 * PlayerInput.
 */
#include "control/input/KeyHint.h"

#include "control/input/PlayerInput.h"
#include "engine/scene/GameObject.h"

REGISTER_TYPE(KeyHint)

void KeyHint::Update()
{
    const Ref<PlayerInput> input = PlayerInput::Instance();
    const bool isMobile = input && input->IsMobileInput();
    _key->SetActive(!isMobile);
    if (_finger)
        _finger->SetActive(isMobile);
}
