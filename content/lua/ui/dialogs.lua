-- Dialogs and toasts, and panels that the C# code opens.

-- The arguments after the layer are passed to the panel's function Open.
Events.add("UI", "Show", Panels.open)
Events.add("UI", "Close", Panels.close)
for _, name in ipairs { "UIPanelTeam1PreLoading", "UIPanelTeam2V2PreLoading" } do
  Events.add("UI", "Close" .. name, function() Panels.close(name) end)
end

Dialogs = {}

-- Shows a dialog and returns its panel:
--
--   Dialogs.open { title = "Leave the room?", detail = "It closes behind you.", yes = "Leave", no = "Stay", on_yes = leave, is_destructive = true }
--
-- on_no and on_dismiss are optional. Escape closes it without an answer, and so does the cross, which it has if there are two answers, unless has_cross is
-- false. is_destructive: yes loses something, so no is the default for Return. layer: over which panels it is shown.
function Dialogs.open(options)
  return Panels.open("UIPanelDialog", options.layer or Layer.Dialog, options)
end

function Dialogs.confirm_quit()
  Dialogs.open {
    title = "Leaving already?", detail = "The crown will be someone else's by tomorrow.", yes = "Quit", no = "Keep playing", is_destructive = true,
    on_yes = EngineApi.Application.Quit,
  }
end

-- Events from C# pass separate arguments instead of a table.

local function show_message(layer, title, detail, on_ok, label)
  Dialogs.open { layer = layer, title = title, detail = detail, yes = label or "OK", on_yes = on_ok, on_dismiss = on_ok }
end

local function show_question(layer, title, detail, yes, no, on_yes, on_no, on_dismiss, is_destructive)
  Dialogs.open {
    layer = layer, title = title, detail = detail, yes = yes, no = no, on_yes = on_yes, on_no = on_no, on_dismiss = on_dismiss,
    is_destructive = is_destructive,
  }
end

Events.add("UI", "ShowDialogOKSort", show_message)

Events.add("UI", "ShowDialogOKDefaultSort", function(...)
  show_message(Layer.Dialog, ...)
end)

Events.add("UI", "ShowDialogOKCancleDefaultSort", function(title, detail, on_ok, on_cancel)
  Dialogs.open { title = title, detail = detail, yes = "OK", no = "Cancel", on_yes = on_ok, on_no = on_cancel, on_dismiss = on_cancel, has_cross = false }
end)

Events.add("UI", "ShowDialogYesNoSort", show_question)

Events.add("UI", "ShowDialogYesNoDefaultSort", function(...)
  show_question(Layer.Dialog, ...)
end)

-- Dialogs that can be due anywhere, but are shown in the town. Like all dialogs they close when the player leaves, but these are shown again.
local hub_dialogs = {}

function Dialogs.is_in_hub()
  return EngineApi.SceneManager.activeScene.name == "GameLogin"
end

local function is_open(options)
  return options.panel and options.panel.gameObject
end

local function show(options)
  -- The town may have been reloaded while the dialog was open.
  if not is_open(options) then
    Panels.mark_next_unprompted()
    options.panel = Dialogs.open(options)
  end
end

-- Takes the same table as Dialogs.open and returns it; is_done is set in it when the player has closed the dialog.
function Dialogs.open_in_hub(options)
  hub_dialogs[#hub_dialogs + 1] = options
  if Dialogs.is_in_hub() then
    show(options)
  end
  return options
end

-- Closes a dialog whose answer isn't needed any more.
function Dialogs.withdraw(options)
  options.is_done = true
  if is_open(options) then
    options.panel:Close()
  end
end

function Dialogs.open_pending()
  local unanswered = {}
  for _, options in ipairs(hub_dialogs) do
    if not options.is_done then
      unanswered[#unanswered + 1] = options
      show(options)
    end
  end
  hub_dialogs = unanswered
end

-- Players should know in time if their work can't be saved.
Events.add("Game", "STARTED", function()
  local folder = CS.LuaCodeBridge.UnwritableFolder()
  if folder ~= "" then
    Dialogs.open_in_hub {
      title = "Your progress can't be saved", detail = Translate("The game can't write to {0}. Whatever you build or win now will be lost when you quit.", folder),
      yes = "OK",
    }
  end
end)

-- Shows a toast, translated; the values replace {0}, {1}...
function ShowToast(text, ...)
  Events.fire("ui", "pop_msg", Translate(text, ...))
end

-- The panel that shows all toasts, created with the first one.
local toast_panel

-- is_hint: the message only concerns this level or scene, and ends with it. replaces_hints: earlier ones end at once.
Events.add("ui", "pop_msg", function(message, is_hint, replaces_hints)
  if not toast_panel or not toast_panel.gameObject then
    toast_panel = Panels.open("UIPanelToast", Layer.Top)
  end
  -- Moves the toasts in front of the loading screen.
  toast_panel.transform:SetAsLastSibling()
  toast_panel:Add(message, is_hint, replaces_hints)
end)

Events.add("ui", "ScreenCapture_Success", function()
  ShowToast("Picture saved: {0}", ComponentScreenCapture.LastPicture)
end)

Events.add("ui", "ScreenCapture_Fail", function()
  ShowToast("The picture couldn't be saved")
end)
