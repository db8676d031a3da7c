#pragma once

#include "engine/object/Object.h"

#include <map>
#include <optional>
#include <string>
#include <variant>

using AnalyticsValue = std::variant<std::int64_t, std::uint64_t, float, double, std::string>;
using AnalyticsParameters = std::vector<std::pair<std::string, AnalyticsValue>>;

// The analytics service that gets the player's first steps.
class AnalyticsA : public Object
{
public:
    virtual std::string UserId() = 0; // the same for as long as the game is installed
    // No parameters at all is not the same as an empty list.
    virtual void Custom(const std::string& name, const std::optional<AnalyticsParameters>& parameters = {}) = 0;
    virtual void FirstInteraction(
        const std::string& action, const std::optional<AnalyticsParameters>& parameters = {}) = 0;
    virtual void TutorialStart() = 0;
    virtual void TutorialStep(int step) = 0;
    virtual void TutorialComplete() = 0;
};

// The analytics service that gets the player's purchases and progress.
class AnalyticsB : public Object
{
public:
    virtual void Start(const std::string& applicationKey) = 0;
    virtual void SetLogLevel(int level) = 0;
    virtual void Custom(const std::string& name, const AnalyticsParameters& parameters = {}) = 0;
    virtual void Tutorial(int step) = 0; // -1 started, -2 completed
    virtual void LevelUp(int level, const std::map<std::string, std::int64_t>& balances) = 0;
    virtual void VirtualPayment(
        const std::string& purchaseId, const std::string& itemType, int amount, int price,
        const std::string& currency) = 0;
    virtual void CurrencyAccrual(const std::string& currency, int amount, const std::string& source, bool isBought) = 0;
    virtual void RealPayment(
        const std::string& orderId, double price, const std::string& productId, const std::string& currency) = 0;
};
