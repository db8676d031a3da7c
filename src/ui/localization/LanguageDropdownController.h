#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

// Beside a Toggle. Highlights an entry of the language list under the pointer, unless it is the chosen one.
class LanguageDropdownController : public Component, public IPointerEnterHandler, public IPointerExitHandler
{
public:
    Color DisableColor;
    Color ActiveColor;

    void OnPointerEnter(PointerData& pointer) override;
    void OnPointerExit(PointerData& pointer) override;
    void Describe(Fields& fields) override;
};
