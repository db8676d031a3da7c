/*
 * Tries out small helpers: colours to and from hex text, a search through nested children, a
 * component that finds its handler further up, and names for list elements. The tests don't depend
 * on each other.
 */
#include "core/extensions/KitExtensions.h"

#include "core/ids/ResourceIDs.h"
#include "core/kit/EditorMarks.h"
#include "core/player/AIBehaviour.h"
#include "core/providers/ValueProvider.h"
#include "engine/Application.h"
#include "engine/scene/GameObject.h"

TEST(KitExtensions, ColoursAndTheirTexts)
{
    // The alpha of 10 isn't written, and reading gives 255, so transparency is lost on the way
    // there and back. The # written here is refused by HexToColor.
    EXPECT_EQ(ColorUtils::ColorToHex({255, 128, 0, 10}), "#FF8000");
    EXPECT_EQ(ColorUtils::HexToColor("FF8000"), (ColorUtils::Color32{255, 128, 0, 255}));
    for (const char* const wrong : {"", "#FF8000", "FF80", "GG8000", "-F8000"})
        EXPECT_THROW(ColorUtils::HexToColor(wrong), std::invalid_argument) << wrong;
}

TEST(KitExtensions, ThingsAreFoundFarBelowAndHandedOver)
{
    const Application application({.isStepped = true});
    GameObject& root = GameObject::Make("Root");
    GameObject* hand = &root;
    for (const char* const name : {"Body", "Arm", "Hand"})
    {
        GameObject& object = GameObject::Make(name);
        // Each object goes below the one before, which gives Root, Body, Arm, Hand, and hand ends
        // at the deepest.
        object.GetTransform().SetParent(hand->GetTransform());
        hand = &object;
    }
    EXPECT_EQ(Sundrift::Extensions::FindDeepChild(root.GetTransform(), "Hand"), Ref(hand->GetTransform()));
    EXPECT_FALSE(Sundrift::Extensions::FindDeepChild(root.GetTransform(), "Foot"));

    const Ref<Sundrift::AIEventHandler> creature = root.AddComponent<Sundrift::AIEventHandler>();
    EXPECT_EQ(hand->AddComponent<Sundrift::AIBehaviour>().AI(), creature);
}

TEST(KitExtensions, MarksOfListsNameTheirElements)
{
    const EnumNamedArrayAttribute mark(NamesOf(MaterialID::None), true);
    EXPECT_EQ(mark.names, (std::vector<std::string>{"None", "Outline"}));
}
