/*
 * Checks how the player's health divides gains and losses between its base and the addon above it,
 * and which events each change raises. A table of cases sets both layers, performs one action and
 * compares the layers and the order of events. Further tests cover a value that is no number and
 * saved addon levels outside the list.
 */
#include "vitals/Vitals.h"

using Game::Models::PlayerHealthModel;

namespace
{
// Records the events of the player's health.
class Ear : public Object
{
public:
    explicit Ear(PlayerHealthModel& health)
    {
        health.OnChangeHealth.Add(this, &Ear::Change);
        health.OnAddHealth.Add(this, &Ear::Gain);
        health.OnDeath.Add(this, &Ear::Death);
        health.OnChangeEquipmentBonus.Add(this, &Ear::Bonus);
    }
    // One word for each event in the order of arrival, so a single comparison covers kind, order
    // and number.
    std::string heard;

private:
    void Change() { heard += "change "; }
    void Gain() { heard += "gain "; }
    void Death() { heard += "death "; }
    void Bonus() { heard += "bonus "; }
};
} // namespace

// The maximum is 100. The addon holds up to 50, and at its first level 20.
TEST_F(Vitals, HealthHasTwoLayers)
{
    struct Case
    {
        const char* what;
        float base, addon;
        // A plain function pointer, so the cases' lambdas can't capture anything.
        void (*act)(PlayerHealthModel&);
        float baseAfter, addonAfter;
        const char* heard;
    };
    // Losses take the addon first: 50 + 20 less 30 leaves 40 + 0. A total of 130 fills the base to
    // 100, and of the other 30 the addon keeps 20. Without a second argument a gain looks at the
    // base alone; with false the addon counts too, so 90 + 10 is already full, though both events
    // still come. A bonus of 20 makes room for 120, and the addon's 15 move down to give 115.
    const Case cases[] = {
        {"the addon is lost first", 50, 20, [](auto& h) { h.AdjustHealth(-30); }, 40, 0, "change "},
        {"death", 10, 0, [](auto& h) { h.AdjustHealth(-25); }, 0, 0, "change death "},
        {"the addon keeps alive", 10, 20, [](auto& h) { h.KillPlayer(); }, 0, 20, "death "},
        {"the dead die again", 0, 0, [](auto& h) { h.AdjustHealth(0); }, 0, 0, "change death "},
        {"a plain gain stops at the maximum", 95, 10, [](auto& h) { h.AdjustHealth(10); }, 100, 10, "change gain "},
        {"an overflowing gain goes to the addon whole", 95, 0, [](auto& h) { h.AdjustHealth(10, true); }, 100, 10,
         "change gain "},
        {"no gain beyond the maximum in all", 90, 10, [](auto& h) { h.AdjustHealth(5, false); }, 90, 10,
         "change gain "},
        {"a total is split", 50, 0, [](auto& h) { h.SetHealth(130); }, 100, 20, "change "},
        {"a lower total takes the addon", 50, 15, [](auto& h) { h.SetHealth(40); }, 40, 0, "change "},
        {"an addon that is bought", 90, 0, [](auto& h) { h.AddAddon(); }, 100, 10, "change gain "},
        {"a higher maximum is filled from the addon", 100, 15, [](auto& h) { h.SetEquipmentBonus(20); }, 115, 0,
         "change bonus "},
        {"until it is full", 100, 20, [](auto& h) { h.SetEquipmentBonus(10); }, 110, 10, "change bonus "},
        {"no damage while it can't be received", 50, 0,
         [](auto& h)
         {
             h.CantRecieveDamage(true);
             h.AdjustHealth(-20);
             // The model is shared by the cases, so the flag must not stay set.
             h.CantRecieveDamage(false);
         },
         50, 0, ""},
    };
    for (const Case& test : cases)
    {
        SCOPED_TRACE(test.what);
        // Comes before the values are set, because a bonus left by the previous case would move
        // health between the layers.
        health->SetEquipmentBonus(0);
        SetHealth(test.base, test.addon);
        // Created after the setup, whose own events would otherwise be heard too.
        Ear ear(*health);
        test.act(*health);
        EXPECT_EQ(health->Health(), test.baseAfter);
        EXPECT_EQ(health->HealthAddon(), test.addonAfter);
        EXPECT_EQ(ear.heard, test.heard);
    }
}

TEST_F(Vitals, HealthIsNeverNoNumber)
{
    SetHealth(50, 0);
    // Comparisons with NaN are false, so limits alone needn't stop it. The call has to throw and
    // leave health as it was.
    EXPECT_ANY_THROW(health->AdjustHealth(std::numeric_limits<float>::quiet_NaN()));
    EXPECT_EQ(health->Health(), 50);
}

TEST_F(Vitals, AnAddonLevelOutsideTheListIsLikeTheNearest)
{
    for (const auto& [level, most] : {std::pair(7, 50), std::pair(-3, 20)})
    {
        PlayerHealthModel::Data record;
        record.SetUUID("player_health");
        record.AddonLevel = level;
        // The level enters through the storage, and the restart makes the model load it.
        Find<Core::Storage::StorageModel>()->Save(record);
        Restart();
        // Far above both layers, so the addon shows its limit.
        health->SetHealth(500);
        EXPECT_EQ(health->HealthAddon(), most);
    }
}
