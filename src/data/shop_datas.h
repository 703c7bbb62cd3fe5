// Shops and gift packs.
#pragma once

#include "data/data_module.h"

class ShopDatas : public DataModule {};
