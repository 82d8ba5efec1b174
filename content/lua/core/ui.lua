-- Panels and components. Each is a file named like its template: ui/panels/Shop.lua, ui/components/ShopItem.lua.
--
--   local Shop = Panel "Shop"
--
--   function Shop:Awake()                                  -- also Start, OnShow, OnClose, OnDestroy
--     self.title = self:Get("Title", EngineApi.UI.Text)
--     self.title.text = "Shop"
--     self:OnClick("Close", self.Close)                    -- calls self:Close()
--     self:Listen("Shop", "CHANGED", self.Refresh)         -- until the panel is destroyed
--     self:AddPart("Rows", "ShopItem"):Show(item)          -- adds a component, any number of times
--   end
--
--   function Shop:Back()                                   -- the Escape key, while it is the topmost panel with this function
--     self:Close()                                         -- returns false if nothing is closed: then there is no sound
--   end
--
-- Panels.open("Shop", Layer.Menu) shows it until another scene or match begins: flow.lua fires ("UI", "SceneOrMatchChanged"). On Layer.Hud and
-- Layer.Screen it belongs to the scene: it also closes when the scene is reloaded ("SceneLeft"), but stays open when a custom room's match begins, which
-- needs no new scene. With Shop.is_persistent = true it always stays open.
-- The C# code sets three fields in every table: gameObject, transform, and cs, the object's UILuaPanel or UILuaComponent.
local Base = {}

-- Returns the child object at this path, or its component of the given type.
function Base:Get(path, component_type)
  local child = path == "" and self.transform or self.transform:Find(path)
  if not child then
    error(self.name .. " has no child " .. path, 2)
  end
  if not component_type then
    return child.gameObject
  end
  return child:GetComponent(component_type) or error(path .. " in " .. self.name .. " has no " .. tostring(component_type), 2)
end

function Base:SetText(path, text)
  self:Get(path, EngineApi.UI.Text).text = text
end

-- Shows a text in the player's language, and updates it when the language changes.
function Base:SetTranslatedText(path, text)
  CS.LocalizedText.Show(self:Get(path), text)
end

function Base:OnClick(path, handler)
  self:Get(path, EngineApi.UI.Button).onClick:AddListener(function()
    handler(self)
  end)
end

function Base:Listen(ns, name, handler)
  Events.add(ns, name, handler, self)
end

-- Creates a component (see ui/components) as a child of the object at this path, and returns its table.
function Base:AddPart(path, component)
  return CS.UIResourcesLoader.ins:LoadLuaComponent(component, true, self:Get(path).transform, false)
end

-- Destroys all children of the object at this path at once, not at the end of the frame, so that the layout no longer contains them.
function Base:DestroyChildren(path)
  local parent = self:Get(path).transform
  for i = parent.childCount - 1, 0, -1 do
    EngineApi.Object.DestroyImmediate(parent:GetChild(i).gameObject)
  end
end

function Base:Hide()
  self.gameObject:SetActive(false)
end

-- Calls handler(self) after some seconds of unscaled time, if the object still exists. Returns an id for self.cs:CancleTimer.
function Base:After(seconds, handler)
  return self.cs:SetTimeoutSteady(seconds, function()
    handler(self)
  end)
end

-- Plays the panel's exit animation, destroys the panel, and calls on_closed, if given.
function Base:Close(on_closed)
  if self.is_closing or not self.gameObject then
    return
  end
  self.is_closing = true
  local function finish()
    self:Destroy()
    -- As the handler of an event, Close gets the event's arguments.
    if type(on_closed) == "function" then
      on_closed()
    end
  end
  local motion = self.gameObject:GetComponent(CS.PanelMotion)
  if motion then
    motion:PlayExit(finish)
  else
    finish()
  end
end

-- Destroys the panel at once, without its exit animation.
function Base:Destroy()
  local object = self.gameObject
  if object then
    object:SetActive(false)
    EngineApi.Object.Destroy(object)
    CS.UIMgr.ins:RefreshPanelZDepth()
  end
end

function Base:dtor()
  Events.remove(self)
end

-- Returns a table of prototypes by name, which loads the file of each one when it is first used.
local function create_prototype_table(folder)
  return setmetatable({}, {
    __index = function(prototypes, name)
      local path = folder .. "/" .. name
      local ok, failure = pcall(require, path)
      if not ok and not failure:find("cannot open " .. path, 1, true) then
        error(failure, 0)
      end
      return rawget(prototypes, name)
    end,
  })
end

local function declare(prototypes, name, parent)
  local prototype = setmetatable({ name = name }, { __index = parent or Base })
  prototype.__index = prototype
  function prototype.new()
    return setmetatable({}, prototype)
  end
  rawset(prototypes, name, prototype)
  return prototype
end

_PANEL_LIST = create_prototype_table("ui/panels")
_COMPONENT_LIST = create_prototype_table("ui/components")

-- parent: the name of the panel from which this one inherits, if any.
function Panel(name, parent)
  return declare(_PANEL_LIST, name, parent and _PANEL_LIST[parent])
end

function Component(name)
  return declare(_COMPONENT_LIST, name)
end

-- From back to front.
Layer = { Hud = 0, Screen = 1, Dialog = 2, Menu = 3, Top = 4 }

Panels = {}

-- The newest panel of each name.
local newest_panels = setmetatable({}, { __mode = "v" })

-- Whether the next panel opens without an action of the player.
local is_unprompted = false

-- Creates a panel, passes the arguments after the layer to its function Open, and returns its table; nil if the panel is missing or broken.
-- If the panel's prototype has a layer, that one is used.
function Panels.open(name, layer, ...)
  local prototype = _PANEL_LIST[name]
  layer = prototype and prototype.layer or layer
  local panel = CS.UIMgr.ins:CreatePanelManual(name, layer)
  newest_panels[name] = panel
  if panel then
    panel.is_unprompted = is_unprompted
  end
  is_unprompted = false
  if panel and not panel.is_persistent then
    panel:Listen("UI", layer <= Layer.Screen and "SceneLeft" or "SceneOrMatchChanged", panel.Destroy)
  end
  if panel and panel.Open then
    panel:Open(...)
  end
  return panel
end

-- Call this before opening a panel without an action of the player. The panel then ignores keys for a moment, since they are meant for something else,
-- and its field is_unprompted is true.
function Panels.mark_next_unprompted()
  EngineApi.EventSystems.EventSystem.current:SetPanelExpected(false)
  is_unprompted = true
end

function Panels.is_open(name)
  local panel = newest_panels[name]
  return panel ~= nil and panel.gameObject and not panel.is_closing
end

function Panels.close(name)
  if newest_panels[name] then
    newest_panels[name]:Close()
  end
end
