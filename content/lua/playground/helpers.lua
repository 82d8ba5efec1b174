-- Shows the helper functions that LuaCodeBridge has for screens.
local Bridge = CS.LuaCodeBridge
local find = EngineApi.GameObject.Find

local function at(name)
  return find("Helpers/" .. name).transform
end

local IN_OUT = 2
local ball, home = at "Ball", at("Ball").localPosition
local tapped = at("Tapped"):GetComponent("Text")

-- One object is placed outside of the screen, and pushed back into it.
local stray = Bridge.GameObjectInstantiate(at("Ball").gameObject, find("Helpers").transform, false).transform
stray.localPosition = EngineApi.Vector3.New(0, -900, 0)
Bridge.UIPosCorrect(stray)

Bridge.RegisterAreaClick(at "Key", function(is_inside)
  tapped.text = is_inside and "Right on the key" or "Beside it"
  Bridge.PlayUISound("pop")
end)

local round
function round(is_gray)
  Bridge.DoNumberText(at "Number", 0, 1000, 2)
  Bridge.DoFadeText(at "Fade", is_gray and 0 or 1, 2)
  Bridge.DoFillAmount(at "Fill", 0, 1, 2)
  Bridge.DoSliderValue(at "Slide", 0, 1, 2)
  Bridge.ShowImageGrayColor(at "Gray", is_gray)
  Bridge.DOLocalMove(ball, home + EngineApi.Vector3.New(0, is_gray and 60 or -60, 0), 2, IN_OUT)
  Bridge.DOScale(stray, EngineApi.Vector3.one * (is_gray and 1.4 or 1), 2, IN_OUT)
  Bridge.To(function(value) at("Gray").localEulerAngles = EngineApi.Vector3.New(0, 0, value) end, 0, 360, 2):OnComplete(function()
    round(not is_gray)
  end)
end

round(true)
