-- Questions and toasts, and panels that the host opens.

-- The arguments after the layer are passed to the panel's function Open.
Events.add("UI", "Show", Panels.Open)
Events.add("UI", "Close", Panels.Close)
for _, name in ipairs { "UIPanelTeam1PreLoading", "UIPanelTeam2V2PreLoading" } do
  Events.add("UI", "Close" .. name, function() Panels.Close(name) end)
end

Dialogs = {}

-- Shows a question and returns its panel:
--
--   Dialogs.open { title = "Leave the room?", detail = "It closes behind you.", yes = "Leave", no = "Stay", on_yes = leave, is_destructive = true }
--
-- on_no and on_dismiss are optional. Escape closes it without an answer, and so does the cross, which it has if there are two answers, unless has_cross is
-- false. is_destructive: yes loses something, so no is the default for Return. layer: over which panels it is shown.
function Dialogs.open(choices)
  return Panels.Open("UIPanelDialog", choices.layer or Layer.Dialog, choices)
end

function Dialogs.confirm_quit()
  Dialogs.open {
    title = "Leaving already?", detail = "The crown will be someone else's by tomorrow.", yes = "Quit", no = "Keep playing", is_destructive = true,
    on_yes = EngineApi.Application.Quit,
  }
end

-- The same with single arguments, as the host calls it.

local function ok(layer, title, detail, on_ok, label)
  Dialogs.open { layer = layer, title = title, detail = detail, yes = label or "OK", on_yes = on_ok, on_dismiss = on_ok }
end

local function yes_no(layer, title, detail, yes, no, on_yes, on_no, on_dismiss, is_destructive)
  Dialogs.open {
    layer = layer, title = title, detail = detail, yes = yes, no = no, on_yes = on_yes, on_no = on_no, on_dismiss = on_dismiss,
    is_destructive = is_destructive,
  }
end

Events.add("UI", "ShowDialogOKSort", ok)

Events.add("UI", "ShowDialogOKDefaultSort", function(...)
  ok(Layer.Dialog, ...)
end)

Events.add("UI", "ShowDialogOKCancleDefaultSort", function(title, detail, on_ok, on_cancel)
  Dialogs.open { title = title, detail = detail, yes = "OK", no = "Cancel", on_yes = on_ok, on_no = on_cancel, on_dismiss = on_cancel, has_cross = false }
end)

Events.add("UI", "ShowDialogYesNoSort", yes_no)

Events.add("UI", "ShowDialogYesNoDefaultSort", function(...)
  yes_no(Layer.Dialog, ...)
end)

-- Questions that can come up anywhere, but are asked in the town. Like all questions they close when the player leaves, but these are asked again.
local for_home = {}

function Dialogs.is_in_hub()
  return EngineApi.SceneManager.activeScene.name == "GameLogin"
end

local function is_shown(choices)
  return choices.panel and choices.panel.gameObject
end

local function ask(choices)
  -- The town may have been reloaded, with the question still open.
  if not is_shown(choices) then
    Panels.MarkNextUnprompted()
    choices.panel = Dialogs.open(choices)
  end
end

-- Takes the same table as Dialogs.open and returns it; is_answered is set in it later.
function Dialogs.open_in_hub(choices)
  for_home[#for_home + 1] = choices
  if Dialogs.is_in_hub() then
    ask(choices)
  end
  return choices
end

-- The answer isn't needed any more.
function Dialogs.withdraw(choices)
  choices.is_answered = true
  if is_shown(choices) then
    choices.panel:Close()
  end
end

function Dialogs.open_pending()
  local open = {}
  for _, choices in ipairs(for_home) do
    if not choices.is_answered then
      open[#open + 1] = choices
      ask(choices)
    end
  end
  for_home = open
end

-- Players should know in time if their work can't be saved.
Events.add("Game", "STARTED", function()
  local folder = CS.LuaCodeBridge.UnwritableFolder()
  if folder ~= "" then
    Dialogs.open_in_hub {
      title = "Your progress can't be saved", detail = Utils.GetLangWords("The game can't write to {0}. Whatever you build or win now will be lost when you quit.", folder),
      yes = "OK",
    }
  end
end)

-- Shows a toast, translated; the values replace {0}, {1}...
function ShowToast(text, ...)
  Events.fire("ui", "pop_msg", Utils.GetLangWords(text, ...))
end

-- The panel that shows all toasts, created with the first one.
local toasts

-- is_hint: the message only concerns this level or screen, and ends with it. is_now: it replaces all earlier hints.
Events.add("ui", "pop_msg", function(message, is_hint, is_now)
  if not toasts or not toasts.gameObject then
    toasts = Panels.Open("UIPanelToast", Layer.Top)
  end
  -- Over the loading screen, too.
  toasts.transform:SetAsLastSibling()
  toasts:Add(message, is_hint, is_now)
end)

Events.add("ui", "ScreenCapture_Success", function()
  ShowToast("Picture saved: {0}", ComponentScreenCapture.LastPicture)
end)

Events.add("ui", "ScreenCapture_Fail", function()
  ShowToast("The picture couldn't be saved")
end)
