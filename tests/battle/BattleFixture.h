// Small battles with the game's own tables and content, stepped by hand.
//
//     TEST_F(BattleTest, ...) {
//         KivoRoleObject &sword = Join(0, {0, 0, -1}, Monster(12001, 121201)), &enemy = Join(1, {0, 0, 1});
//         Steps(26);  // one second of the battle
#pragma once

#include <gtest/gtest.h>

#include "tests/battle/Battlefield.h"

class BattleTest : public testing::Test, protected Battlefield {};
