/*
 * Tests the two collections' helpers that other code leans on for a fixed order: a map that
 * iterates in the order of insertion, and random numbers that repeat with their seed.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/core/OrderedMap.h"
#include "engine/core/Random.h"

// Joins the keys in the order of iteration, so that one string shows the order.
template <class K, class V>
static std::string Keys(const OrderedMap<K, V>& map) {
    std::string keys;
    for (auto& [key, value] : map) keys += key;
    return keys;
}

TEST(OrderedMap, KeepsPlacesWhenValuesAreReplaced) {
    OrderedMap<std::string, int> map = {{"c", 1}, {"a", 2}, {"b", 3}};
    // Kept across a hundred insertions and removals: values must stay at their address while the
    // map grows and shrinks.
    int& a = map["a"];
    map.Set("c", 4);
    EXPECT_FALSE(map.Add("a", 9));
    for (int i = 0; i < 100; ++i) map[std::to_string(i)] = i;
    for (int i = 0; i < 100; ++i) EXPECT_TRUE(map.Remove(std::to_string(i)));
    EXPECT_EQ(Keys(map), "cab");
    EXPECT_EQ(&a, map.Find("a"));

    EXPECT_TRUE(map.Remove("c"));
    EXPECT_FALSE(map.Remove("c"));
    // A key that was removed loses its place and comes back at the end, unlike one whose value is
    // merely replaced.
    map["c"];
    EXPECT_EQ(Keys(map), "abc");
    EXPECT_THROW(map.At("d"), KeyNotFoundException);
}

TEST(OrderedMap, CopiesShareNothing) {
    // A value that can't be copied shows that the map needs only moves, and moving the map leaves
    // the old one empty.
    OrderedMap<std::pair<int, int>, std::unique_ptr<int>> owners;
    owners[{1, 2}] = std::make_unique<int>(3);
    auto moved = std::move(owners);
    EXPECT_EQ(*moved.At({1, 2}), 3);
    EXPECT_TRUE(owners.Empty());

    OrderedMap<std::string, int> map = {{"a", 1}, {"b", 2}}, copy = map;
    map.Remove("a");
    copy.At("b") = 5;
    EXPECT_EQ(Keys(copy), "ab");
    EXPECT_EQ(map.At("b"), 2);
}

TEST(Random, RepeatsItselfAndStaysInRange) {
    Random a(7), b(7);
    std::set<int> seen;
    for (int i = 0; i < 200; ++i) {
        int value = a.Range(-2, 3);
        EXPECT_EQ(value, b.Range(-2, 3));
        seen.insert(value);
    }
    // The upper end is left out, so 3 never comes. An empty range such as 5 to 5 gives its lower
    // end.
    EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
    EXPECT_EQ(a.Range(5, 5), 5);
    // The width of this range doesn't fit into an int.
    int wide = a.Range(INT32_MIN, INT32_MAX);
    EXPECT_LT(wide, INT32_MAX);

    std::vector<int> cards = {1, 2, 3, 4, 5, 6, 7, 8}, shuffled = cards;
    a.Shuffle(shuffled);
    // Holds for this seed and this sequence of calls; another one could by chance leave the cards
    // as they were.
    EXPECT_NE(shuffled, cards);
    EXPECT_TRUE(std::is_permutation(cards.begin(), cards.end(), shuffled.begin()));
}
