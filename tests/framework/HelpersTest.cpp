/*
 * Checks the small containers and helpers of the framework, each on literal data whose outcome can
 * be worked out by hand. The stack and the pool are led through a sequence of calls in which each
 * expectation rests on the ones before. The rest are mostly single calls, with the borders, empty
 * input and missing keys tried beside the plain case.
 */
#include <gtest/gtest.h>

#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "framework/DictionaryExpansions.h"
#include "framework/ObjectPool.h"
#include "framework/TimeScale.h"
#include "framework/TransformExpansions.h"
#include "framework/ZVArray.h"
#include "framework/ZVEnumerable.h"
#include "framework/ZVExtensions.h"
#include "framework/ZVRangeDetection.h"
#include "framework/ZVStack.h"

using namespace Zavel;
using namespace Zavel::Collections::Generic;
using Zavel::Linq::ZVEnumerable;
using Zavel::Objects::ObjectPool;

TEST(ZVStack, GivesUpElementsFromItsMiddle) {
    ZVStack<int> stack({1, 2, 3});
    stack.Push(4);
    stack.Push(5);
    EXPECT_EQ(stack.ToArray(), (std::vector{5, 4, 3, 2, 1}));
    // Indices count from the bottom while ToArray starts at the top, so the element pushed last
    // has index 4 here but comes first in the array.
    EXPECT_EQ(stack.IndexOf(5), 4);
    // Takes the 1 from the bottom; after 3 has gone too and 5 was popped, 2 and 4 are left.
    stack.RemoveAt(0);
    EXPECT_TRUE(stack.Remove(3));
    EXPECT_FALSE(stack.Remove(3));
    EXPECT_EQ(stack.Pop(), 5);
    EXPECT_EQ(stack.ToArray(), (std::vector{4, 2}));
    // Two elements remain, so 2 is the first index out of range.
    EXPECT_THROW(stack.RemoveAt(2), ArgumentOutOfRangeException);
    stack.Clear();
    EXPECT_THROW(stack.Pop(), InvalidOperationException);
    for (int item : stack) FAIL() << item;
}

TEST(ZVStack, FillsAListFromAPlaceOn) {
    ZVStack<int> stack({1, 2});
    std::vector<int> list(4);
    // The top goes first: 2 lands at place 1 and 1 at place 2, and the other places keep their
    // zeros.
    stack.CopyTo(list, 1);
    EXPECT_EQ(list, (std::vector{0, 2, 1, 0}));
    // Two elements from place 3 on would need five places, and the list has four.
    EXPECT_THROW(stack.CopyTo(list, 3), ArgumentOutOfRangeException);
    EXPECT_THROW(stack.CopyTo(list, -1), ArgumentOutOfRangeException);
    EXPECT_EQ(ZVArray::Merge(list, {7}), (std::vector{0, 2, 1, 0, 7}));
}

TEST(ZVRangeDetection, CountsTheBorderAsInside) {
    // The distance is exactly 3, the radius. The 0.1 in the next line makes it the root of 9.01,
    // just outside.
    EXPECT_TRUE(ZVRangeDetection::Sphere({4, 1, 0}, {1, 1, 0}, 3));
    EXPECT_FALSE(ZVRangeDetection::Sphere({4, 1, 0.1f}, {1, 1, 0}, 3));
}

TEST(ZVStack, RefusesToBeWalkedWhileItChanges) {
    ZVStack<int> stack({1, 2, 3});
    int seen = 0;
    auto walk = [&] {
        for (int item : stack) {
            seen = item;
            // The push itself succeeds; it is the step to the next element that throws, so only
            // the top, 3, was seen.
            stack.Push(9);
        }
    };
    EXPECT_THROW(walk(), InvalidOperationException);
    EXPECT_EQ(seen, 3);
}

TEST(ObjectPool, HandsOutTheOldestIdleObjectOnce) {
    int made = 0;
    ObjectPool<int> pool([&] { return ++made; });
    int a = pool.GetObject(), b = pool.GetObject();
    // Here a is 1 and b is 2. The second return of b is ignored, or two callers could later hold
    // the same object. The idle ones then wait in the order b, a.
    for (int item : {b, a, b}) pool.RecycleObject(item);
    EXPECT_EQ(pool.Count(), 2);
    EXPECT_EQ(pool.GetObject(), b);
    EXPECT_EQ(pool.GetObject(), a);
    // None is idle any more, so the factory is called a third time.
    EXPECT_EQ(pool.GetObject(), 3);
    EXPECT_THROW(ObjectPool<int>(nullptr), ArgumentNullException);
}

TEST(ZVEnumerable, ComparesByKeyAndMakesOptions) {
    using SameLength = Linq::ZVEqualityComparer<std::string, size_t>;
    // One object serves the set as both hash and equality, which must agree: "an" and "if" both
    // have the key 2 and count as one word.
    SameLength length([](const std::string& word) { return word.size(); });
    std::unordered_set<std::string, SameLength, SameLength> words({"an", "if", "not"}, 0, length, length);
    EXPECT_EQ(words.size(), 2u);
    auto shown = [](int number) { return std::to_string(number); };
    EXPECT_EQ(ZVEnumerable::ToOptionData(std::vector{7, 8}, shown).at(1).text, "8");
    EXPECT_THROW(ZVEnumerable::ToOptionData(std::vector<int>(), shown), InvalidOperationException);
}

TEST(ZVEnumerable, PicksAndCutsLists) {
    std::vector<std::pair<int, int>> pairs = {{1, 1}, {2, 1}, {1, 2}, {1, 1}};
    EXPECT_EQ(ZVEnumerable::Distinct(pairs, [](auto& p) { return p; }).size(), 3u);
    // The first pair with each key stays: {2, 1} and the last {1, 1} share the key 1 with the
    // first pair.
    auto firsts = ZVEnumerable::Distinct(pairs, [](auto& p) { return p.second; });
    EXPECT_EQ(firsts, (std::vector<std::pair<int, int>>{{1, 1}, {1, 2}}));
    // Lengths count characters and not bytes, of which each of these has three in UTF-8. The fifth
    // character doesn't fill a piece and is dropped.
    EXPECT_EQ(ZVEnumerable::Split("一二三四五", 2), (std::vector<std::string>{"一二", "三四"}));
    EXPECT_TRUE(ZVEnumerable::Split("ab", 0).empty());
    auto shuffled = ZVEnumerable::RandomSort(pairs);
    EXPECT_TRUE(std::is_permutation(pairs.begin(), pairs.end(), shuffled.begin(), shuffled.end()));

    OrderedMap<int, int> map = {{1, 5}, {2, 3}};
    DictionaryExpansions::Replace(map, 1, 2);
    DictionaryExpansions::Replace(map, 3, 1);
    // Existing keys get a new value and unknown ones are added. Key 1 goes from 5 to 2 and then 2
    // again, 5 is added with 0, and 6 has no value beside it and is left out.
    DictionaryExpansions::Replace(map, std::vector{1, 5, 6}, std::vector{2, 0});
    auto sorted = DictionaryExpansions::Sort(map, [](auto& a, auto& b) { return a.second < b.second; });
    EXPECT_EQ(sorted, (std::vector<std::pair<int, int>>{{5, 0}, {3, 1}, {1, 2}, {2, 3}}));
}

TEST(ZVExtensions, WritesSizesAndCounts) {
    // A size moves to the next unit only once it is beyond 1024, so exactly 1024 stays in bytes.
    // Sizes are rounded (1.5TB without decimals gives 2TB), whereas abbreviated counts are cut:
    // 999'999 gives 999K. Negative counts are written in full.
    struct {
        std::string text;
        const char* expected;
    } cases[] = {
        {ZVExtensions::ToPrettySize(1536, 2), "1.5KB"},
        {ZVExtensions::ToPrettySize(1024, 2), "1024Byte"},
        {ZVExtensions::ToPrettySize(1048576, 2), "1024KB"},
        {ZVExtensions::ToPrettySize(3 * ZVExtensions::OneTB / 2, 0), "2TB"},
        {ZVExtensions::ToStringByAbbreviation(999), "999"},
        {ZVExtensions::ToStringByAbbreviation(999'999), "999K"},
        {ZVExtensions::ToStringByAbbreviation(999'999'999), "999M"},
        {ZVExtensions::ToStringByAbbreviation(1'000'000'000), "error"},
        {ZVExtensions::ToStringByAbbreviation(-5'000), "-5000"},
    };
    for (auto& c : cases) EXPECT_EQ(c.text, c.expected);
    // This is the hour of the day and not the total: 25 hours are one day and one hour.
    EXPECT_EQ(ZVExtensions::ToHours(25 * TimeSpan::kHour), 1);
}

TEST(ZVExtensions, ClonesSoThatNothingIsShared) {
    struct Skill {
        int level;
    };
    struct Monster {
        std::vector<std::shared_ptr<Skill>> skills;
        // A plain copy of the list would copy its pointers and share the skills, so the monster
        // has to clone the list itself.
        Monster DeepClone() const { return {ZVExtensions::DeepClone(skills)}; }
    };
    std::vector<std::shared_ptr<Monster>> team = {std::make_shared<Monster>()};
    team[0]->skills.push_back(std::make_shared<Skill>(Skill{3}));
    auto copy = ZVExtensions::DeepClone(team);
    copy[0]->skills[0]->level = 4;
    EXPECT_EQ(team[0]->skills[0]->level, 3);
    EXPECT_THROW(ZVExtensions::DeepClone(std::shared_ptr<Monster>()), ArgumentNullException);
}

TEST(TransformExpansions, FindsHiddenComponentsByTheirObjectsName) {
    SceneObject& root = SceneObject::Create("root");
    for (const char* name : {"a", "b", "b"}) {
        SceneObject& child = SceneObject::Create(name, root);
        // Inactive children must be found as well.
        child.SetActive(false);
        child.Add<TimeScale>();
    }
    EXPECT_EQ(TransformExpansions::GetComponentsInChildren<TimeScale>(root, "b").size(), 2u);
    EXPECT_EQ(TransformExpansions::GetComponentInChildren<TimeScale>(root, "a")->Name(), "a");
    // A name that isn't there gives an empty result, while a missing root, as in the next line,
    // throws.
    EXPECT_FALSE(TransformExpansions::GetComponentInChildren<TimeScale>(root, "c"));
    EXPECT_THROW(TransformExpansions::GetComponentInChildren<TimeScale>(nullptr, "c"), ArgumentNullException);
    Destroy(root);
    FreeDestroyed();
}
