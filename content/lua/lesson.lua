-- The tutorial: who is asked whether they want it, and how it begins and ends. Its steps are in Config/GuideDrama_1.asset.
local Bridge = CS.LuaCodeBridge
local Preferences = EngineApi.Preferences

local MAP = "lesson"
local OFFERED = "lesson_offered"

Tutorial = {}

function Tutorial.IsRunning()
  return EngineApi.SceneManager.activeScene.name == "MapPreview" and Bridge.MapEditorGetCurrentMapPreviewUUID() == MAP
end

function Tutorial.Start()
  Bridge.GoMapPreviewWithGuide(MAP)
end

-- Offers the tutorial to new players, once. For everybody else go_on is called immediately.
function Tutorial.Offer(go_on)
  if Preferences.GetInt(OFFERED) == 1 then
    go_on()
    return
  end
  local function answer(next_place)
    return function()
      Preferences.SetInt(OFFERED, 1)
      Preferences.Save()
      next_place()
    end
  end
  Dialogs.open {
    title = "First time here?", detail = "Two minutes, and you can fight.", yes = "Show me", no = "I'll manage",
    on_yes = answer(Tutorial.Start), on_no = answer(go_on), on_dismiss = answer(go_on),
  }
end

function Tutorial.ConfirmLeave()
  Dialogs.open {
    title = "Enough for today?", detail = "You can play the tutorial again whenever you like.", yes = "Leave", no = "Stay", is_destructive = true,
    on_yes = function() Loading.Scene("GameLogin") end,
  }
end

-- The figures that wait there wear heads from the wardrobe, which the host requests by id.
local ON_HEAD = 7
Events.add("Misc", "LOAD_SINGLE_SKIN_INFO", function(id)
  local heads = CS.Wardrobe.OfKind("Head")
  for i = 0, #heads - 1 do
    if heads[i].id == id then
      CS.StaticData.SetSingleSkinInfoPart(ON_HEAD, heads[i].name)
    end
  end
end)
