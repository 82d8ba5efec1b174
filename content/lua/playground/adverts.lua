-- Gives a coin for each advert that is watched to its end.
local Bridge = CS.LuaCodeBridge
local coins = 0

Bridge.InitADConfig("1|5")
Bridge.InitSDK()

local function offer()
  Events.fire("UI", "ShowDialogOKDefaultSort", "Coins: " .. coins, "One more for an advert?", Bridge.ShowRewardAd)
end

Events.add("SDK", "AD_SHOW_FINISH", function()
  coins = coins + 1
  offer()
end)

Events.add("SDK", "ADVIDEO_SHOW_FAIL", function(why)
  ShowToast(why == "1" and "It is on its way" or "There is no advert now")
  offer()
end)

offer()
