#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"

#include <string>
#include <variant>

class AudioClip;
class Fields;
class GameObject;

// The named and typed values that describe items: "Durability", "Cooking time", "Health Change" …
namespace Game::ItemProperty
{
// The names of all properties in ItemDatabase.json.
namespace Name
{
constexpr const char* Durability = "Durability";
constexpr const char* RepairCount = "Repair count";
constexpr const char* RepairTime = "Repair time";
constexpr const char* RepairTimeLeft = "RepairTimeLeft"; // only while it is being repaired
constexpr const char* ItemLowQuality = "ItemLowQuality";
constexpr const char* ItemMidQuality = "ItemMidQuality";
constexpr const char* ItemHighQuality = "ItemHighQuality";
constexpr const char* Sips = "Sips";
constexpr const char* HealthChange = "Health Change";
constexpr const char* HungerChange = "Hunger Change";
constexpr const char* ThirstChange = "Thirst Change";
constexpr const char* ConsumeTime = "ConsumeTime";
constexpr const char* ConsumeSound = "Consume Sound";
constexpr const char* PoisonDamage = "PoisonDamage";
constexpr const char* PoisonTime = "PoisonTime";
constexpr const char* Antidote = "Antidote";
constexpr const char* StopBleeding = "StopBleeding";
constexpr const char* CookingTime = "Cooking time";
constexpr const char* MeltingTime = "Melting time";
constexpr const char* WeavingTime = "Weaving time";
constexpr const char* CookingResult = "Cooking result";
constexpr const char* MeltingResult = "Melting result";
constexpr const char* WeavingResult = "Weaving result";
constexpr const char* CookingResultCount = "Cooking result count";
constexpr const char* MeltingResultCount = "Melting result count";
constexpr const char* WeavingResultCount = "Weaving result count";
constexpr const char* CanBeOvercooked = "CanBeOvercooked";
constexpr const char* IsFuel = "IsFuel";
constexpr const char* FuelMultiplier = "FuelMultiplier";
constexpr const char* EquipmentCategory = "EquipmentCategory";
constexpr const char* EquipmentSet = "EquipmentSet";
constexpr const char* HealthBonus = "HealthBonus";
constexpr const char* FoodBonus = "FoodBonus";
constexpr const char* WaterBonus = "WaterBonus";
constexpr const char* StaminaPercentageBonus = "StaminaPercentageBonus";
constexpr const char* SpeedPercentageBonus = "SpeedPercentageBonus";
constexpr const char* RegenHealthBonus = "RegenHealthBonus";
constexpr const char* DisableUnderwear = "Disable Underwear";
constexpr const char* PlayerWeaponID = "PlayerWeaponID";
constexpr const char* IsAiming = "IsAiming";
constexpr const char* Damage = "Damage";
constexpr const char* MiningStone = "MiningStone";
constexpr const char* MiningWood = "MiningWood";
constexpr const char* FirstAbilityID = "FirstAbilityID";
constexpr const char* SecondAbilityID = "SecondAbilityID";
constexpr const char* ItemCategory = "ItemCategory";
constexpr const char* ObjectHealth = "ObjectHealth";
constexpr const char* IsPlaceable = "Is Placeable";
constexpr const char* CanPlaceableRotation = "CanPlaceableRotation";
constexpr const char* RequiredShelterLevel = "RequiredShelterLevel";
constexpr const char* CraftResultDestinationInventory = "CraftResultDestinationInventory";
constexpr const char* BelongsToPlayer = "BelongsToPlayer";
constexpr const char* Priority = "Priority";
constexpr const char* IsEpic = "IsEpic";
} // namespace Name

NAMED_ENUM(
    Type, None, Bool, Int, IntRange, RandomInt, Float, FloatRange, RandomFloat, String, Sound, Prefab, AudioID,
    ItemCategoryID, AbilityID, PlayerWeaponID, PrefabID, ConstructionCategoryID, EquipmentCategory, EquimpentSet)

// A number that changes while the item is used, with its full or starting value.
template <class Number>
struct Amount
{
    Number Current = 0;
    Number Default = 0;
    // Uses up as much of it as of an earlier amount: as many pieces, or the same share of a fraction.
    void UseLike(const Amount& earlier);
    float Ratio() const { return static_cast<float>(Current) / static_cast<float>(Default); }
    std::string ToString() const;
    void Describe(Fields& fields);
};
using Int = Amount<int>;
using Float = Amount<float>;

// A number with a minimum and a maximum.
template <class Number>
struct AmountRange
{
    Number Min = 0;
    Number Max = 0;
    Number Current() const { return _current; }
    void SetCurrent(Number value) { _current = value < Min ? Min : value > Max ? Max : value; }
    float Ratio() const { return static_cast<float>(_current) / static_cast<float>(Max); }
    std::string ToString() const;
    void Describe(Fields& fields);

private:
    Number _current = 0;
};
using IntRange = AmountRange<int>;
using FloatRange = AmountRange<float>;

// Returns a new random number each time: integers below Max, floats up to it.
template <class Number>
struct RandomAmount
{
    Number Min = 0;
    Number Max = 0;
    Number RandomValue() const;
    std::string ToString() const;
    void Describe(Fields& fields);
};
using RandomInt = RandomAmount<int>;
using RandomFloat = RandomAmount<float>;

// The content of a value, whatever its type.
using Content = std::variant<
    std::monostate, bool, Int, IntRange, RandomInt, Float, FloatRange, RandomFloat, std::string, Ref<GameObject>,
    ::AudioID, ::ItemCategoryID, ::AbilityID, ::PlayerWeaponID, ::PrefabID, ::ConstructionCategoryID,
    ::EquipmentCategory, ::EquipmentSet>;

// One value of an item. Only the member for its Type is meaningful. A copy has no listeners.
class Value : public Object
{
public:
    Value();
    Value(std::string name, enum Type type);
    Value(const Value& other);
    Value& operator=(const Value& other);
    ~Value() override;
    void Describe(Fields& fields);

    // The content for this type; none for sounds and markers.
    Content GetValue(enum Type type) const;
    // Takes over what play has changed in an earlier value of the same name.
    void UseLike(const Value& earlier);
    // Sets the member of the content's own type and raises Changed. Throws for nothing and for construction categories.
    void SetValue(const Content& value);
    std::string ToString() const;

    std::string Name;
    enum Type Type = Type::None;
    bool Bool = false;
    ItemProperty::Int Int;
    ItemProperty::IntRange IntRange;
    ItemProperty::RandomInt RandomInt;
    ItemProperty::Float Float;
    ItemProperty::FloatRange FloatRange;
    ItemProperty::RandomFloat RandomFloat;
    std::string String;
    Ref<AudioClip> Sound;
    Ref<GameObject> Prefab;
    ::AudioID AudioID{};
    ::ItemCategoryID ItemCategoryID{};
    ::AbilityID AbilityID{};
    ::PlayerWeaponID PlayerWeaponID{};
    ::PrefabID PrefabID{};
    ::ConstructionCategoryID ConstructionCategoryID{};
    ::EquipmentCategory EquipmentCategory{};
    ::EquipmentSet EquipmentSet{};

    Event<Value&> Changed;
};

using Values = std::vector<std::shared_ptr<Value>>;

// The first value of this name, or none.
Value* Find(const Values& values, std::string_view name);
// Copies values, so that their numbers can change independently.
Values Clone(const Values& values);

// What all values of one name have in common.
struct Definition
{
    std::string Name;
    enum Type Type = Type::None;
    void Describe(Fields& fields);
};
} // namespace Game::ItemProperty
