-- The themes of maps. weapon_id: the weapons that the editor offers there, "all" or their numbers, like "0,3,7". GMweapon_id is unused.
TBX = TBX or {}
TBX.MapTheme_config = {
  [4] = { name = "草地", brief = "晴朗的小山", bg_effect = 0, weapon_id = "all", GMweapon_id = "" },
  [5] = { name = "糖果", brief = "甜甜的黄昏", bg_effect = 0, weapon_id = "all", GMweapon_id = "" },
  [6] = { name = "冰原", brief = "又冷又滑", bg_effect = 0, weapon_id = "all", GMweapon_id = "" },
  [7] = { name = "火山", brief = "小心脚下", bg_effect = 0, weapon_id = "all", GMweapon_id = "" },
  [9] = { name = "工厂", brief = "齿轮与传送带", bg_effect = 0, weapon_id = "all", GMweapon_id = "" },
  [10] = { name = "夜宴", brief = "灯火通明的城堡", bg_effect = 0, weapon_id = "all", GMweapon_id = "" },
  [12] = { name = "大海", brief = "海风与浪花", bg_effect = 0, weapon_id = "all", GMweapon_id = "" },
}
