#include "core/callback_slot.h"

#include <gtest/gtest.h>

TEST(CallbackSlot, GoesWithItsOwnerAndNotWithAnEarlierOne)
{
	std::string heard;
	CallbackSlot<> slot;
	Lifetime map, shop;
	slot.set(map, [&] { heard += "map "; });
	slot();
	slot.set(shop, [&] { heard += "shop"; });
	map.renew();
	slot();
	shop.renew();
	EXPECT_FALSE(slot);
	slot();
	slot.callAndClear();
	EXPECT_EQ(heard, "map shop");
}

TEST(CallbackSlot, WhatPopupsHaveBorrowedGoesBackInAnyOrder)
{
	std::string heard;
	CallbackSlot<> slot;
	Lifetime map, center, offer;
	slot.set(map, [&] { heard += "map "; });
	slot.borrow(center, [&] { heard += "center "; });
	slot.borrow(offer, [&] { heard += "offer "; });
	center.renew();
	slot();
	offer.renew();
	slot();
	EXPECT_EQ(heard, "offer map ");
}
