-- All weapons, by their folders in Weapons. A new one needs its number only here.
local weapons = "0,1,2,3,4,5,6,7,8,9,10,11,12,13"

-- The looks that a map can have. weapon_id: the weapons that the editor offers there.
TBX = TBX or {}
TBX.MapTheme_config = {
  [4] = { name = "草地", brief = "晴朗的小山", bg_effect = 0, weapon_id = weapons, GMweapon_id = "" },
  [5] = { name = "糖果", brief = "甜甜的黄昏", bg_effect = 0, weapon_id = weapons, GMweapon_id = "" },
  [6] = { name = "冰原", brief = "又冷又滑", bg_effect = 0, weapon_id = weapons, GMweapon_id = "" },
  [7] = { name = "火山", brief = "小心脚下", bg_effect = 0, weapon_id = weapons, GMweapon_id = "" },
  [9] = { name = "工厂", brief = "齿轮与传送带", bg_effect = 0, weapon_id = weapons, GMweapon_id = "" },
  [10] = { name = "夜宴", brief = "灯火通明的城堡", bg_effect = 0, weapon_id = weapons, GMweapon_id = "" },
  [12] = { name = "大海", brief = "海风与浪花", bg_effect = 0, weapon_id = weapons, GMweapon_id = "" },
}
