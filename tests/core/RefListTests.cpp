/*
 * Checks that the list keeps the order of adding through removals, and that an object may be
 * destroyed once it is removed. One string of digits shows both the members and their order.
 */
#include "core/RefList.h"

#include <gtest/gtest.h>

TEST(RefList, KeepsItsOrderWhateverComesAndGoes)
{
    struct Number : Object
    {
        explicit Number(int value) : value(value) {}
        int value;
    };
    std::vector<std::unique_ptr<Number>> numbers;
    Core::RefList<Number> list;
    for (int i = 0; i < 6; ++i)
        list.Add(*numbers.emplace_back(std::make_unique<Number>(i)));
    const auto content = [&]
    {
        std::string text;
        for (const Ref<Number>& number : list)
            text += std::to_string(number->value);
        return text;
    };
    EXPECT_TRUE(list.Remove(*numbers[1]));
    EXPECT_FALSE(list.Remove(*numbers[1]));
    list.Remove(*numbers[3]);
    list.Add(*numbers[1]); // added again before the next look at the list
    EXPECT_EQ(list.size(), 5u);
    // Without 1 and 3 the list is 0245. The 1 that was added again goes to the end, not to its old
    // place.
    EXPECT_EQ(content(), "02451");
    list.Remove(*numbers[0]);
    numbers[0].reset();
    EXPECT_EQ(content(), "2451");
}
