-- Offers, starts and leaves the tutorial. Its steps are in Config/GuideDrama_1.asset.
local Bridge = CS.LuaCodeBridge
local Preferences = EngineApi.Preferences

local MAP = "lesson"
local OFFERED_KEY = "lesson_offered"

Tutorial = {}

function Tutorial.is_running()
  return EngineApi.SceneManager.activeScene.name == "MapPreview" and Bridge.MapEditorGetCurrentMapPreviewUUID() == MAP
end

function Tutorial.start()
  Bridge.GoMapPreviewWithGuide(MAP)
end

-- Offers the tutorial to new players, once. on_done is called if they decline, and for everybody else at once.
function Tutorial.offer(on_done)
  if Preferences.GetInt(OFFERED_KEY) == 1 then
    on_done()
    return
  end
  local function save_and_call(callback)
    return function()
      Preferences.SetInt(OFFERED_KEY, 1)
      Preferences.Save()
      callback()
    end
  end
  Dialogs.open {
    title = "First time here?", detail = "Two minutes, and you can fight.", yes = "Show me", no = "I'll manage",
    on_yes = save_and_call(Tutorial.start), on_no = save_and_call(on_done), on_dismiss = save_and_call(on_done),
  }
end

function Tutorial.confirm_leave()
  Dialogs.open {
    title = "Enough for today?", detail = "You can play the tutorial again whenever you like.", yes = "Leave", no = "Stay", is_destructive = true,
    on_yes = function() Loading.load_scene("GameLogin") end,
  }
end

-- The tutorial's characters wear heads from the wardrobe, which the C# code requests by id.
local HEAD_PART = 7
Events.add("Misc", "LOAD_SINGLE_SKIN_INFO", function(id)
  local heads = CS.Wardrobe.OfKind("Head")
  for i = 0, #heads - 1 do
    if heads[i].id == id then
      CS.StaticData.SetSingleSkinInfoPart(HEAD_PART, heads[i].name)
    end
  end
end)
