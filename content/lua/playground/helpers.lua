-- Shows the helper functions that LuaCodeBridge has for screens.
local Bridge = CS.LuaCodeBridge
local find = EngineApi.GameObject.Find

local function find_child(name)
  return find("Helpers/" .. name).transform
end

local ball, start_position = find_child "Ball", find_child("Ball").localPosition
local result = find_child("Tapped"):GetComponent("Text")

-- A copy is placed outside of the screen, and moved back into it.
local copy = Bridge.GameObjectInstantiate(find_child("Ball").gameObject, find("Helpers").transform, false).transform
copy.localPosition = EngineApi.Vector3.New(0, -900, 0)
Bridge.UIPosCorrect(copy)

Bridge.RegisterAreaClick(find_child "Key", function(is_inside)
  result.text = is_inside and "Right on the key" or "Beside it"
  Bridge.PlayUISound("pop")
end)

local animate
function animate(is_gray)
  Bridge.DoNumberText(find_child "Number", 0, 1000, 2)
  Bridge.DoFadeText(find_child "Fade", is_gray and 0 or 1, 2)
  Bridge.DoFillAmount(find_child "Fill", 0, 1, 2)
  Bridge.DoSliderValue(find_child "Slide", 0, 1, 2)
  Bridge.ShowImageGrayColor(find_child "Gray", is_gray)
  Bridge.DOLocalMove(ball, start_position + EngineApi.Vector3.New(0, is_gray and 60 or -60, 0), 2, EngineApi.Ease.InOutSine)
  Bridge.DOScale(copy, EngineApi.Vector3.one * (is_gray and 1.4 or 1), 2, EngineApi.Ease.InOutSine)
  Bridge.To(function(value) find_child("Gray").localEulerAngles = EngineApi.Vector3.New(0, 0, value) end, 0, 360, 2):OnComplete(function()
    animate(not is_gray)
  end)
end

animate(true)
