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
-- Panels.Open("Shop", Layer.Menu) shows it. It is closed when the player leaves the place where it was opened, or up to Layer.Screen already when the
-- scene is reloaded, unless it sets is_persistent = true. The host sets gameObject, transform and cs (the object's own component) in every table.
local Base = {}

-- Returns a child object, or its component of the given type.
function Base:Get(path, kind)
  local child = path == "" and self.transform or self.transform:Find(path)
  if not child then
    error(self.name .. " has no child " .. path, 2)
  end
  if not kind then
    return child.gameObject
  end
  return child:GetComponent(kind) or error(path .. " in " .. self.name .. " has no " .. tostring(kind), 2)
end

function Base:SetText(path, text)
  self:Get(path, EngineApi.UI.Text).text = text
end

-- Shows a text in the player's language, and updates it when the language changes.
function Base:SetTranslatedText(path, text)
  CS.Words.Show(self:Get(path), text)
end

function Base:OnClick(path, handler)
  self:Get(path, EngineApi.UI.Button).onClick:AddListener(function()
    handler(self)
  end)
end

function Base:Listen(ns, name, handler)
  Events.add(ns, name, handler, self)
end

-- Adds a component below a child, and returns its table.
function Base:AddPart(path, component)
  return CS.UIResourcesLoader.ins:LoadLuaComponent(component, true, self:Get(path).transform, false)
end

-- Removes all objects below a child at once, so that they take no room in the layout any more.
function Base:Empty(path)
  local parent = self:Get(path).transform
  for i = parent.childCount - 1, 0, -1 do
    EngineApi.Object.DestroyImmediate(parent:GetChild(i).gameObject)
  end
end

function Base:Hide()
  self.gameObject:SetActive(false)
end

-- Calls handler(self) after so many real seconds if the object still exists. Returns an id for self.cs:CancleTimer.
function Base:After(seconds, handler)
  return self.cs:SetTimeoutSteady(seconds, function()
    handler(self)
  end)
end

-- Plays the panel's exit animation, destroys it, then calls back.
function Base:Close(done)
  if self.is_closing or not self.gameObject then
    return
  end
  self.is_closing = true
  local function gone()
    self:Destroy()
    if type(done) == "function" then
      done()
    end
  end
  local motion = self.gameObject:GetComponent(CS.PanelMotion)
  if motion then
    motion:Leave(gone)
  else
    gone()
  end
end

-- Destroys the panel at once, without a callback.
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

-- A list of prototypes whose files are loaded at their first use.
local function list(folder)
  return setmetatable({}, {
    __index = function(known, name)
      local path = folder .. "/" .. name
      local ok, failure = pcall(require, path)
      if not ok and not failure:find("cannot open " .. path, 1, true) then
        error(failure, 0)
      end
      return rawget(known, name)
    end,
  })
end

local function declare(prototypes, name, like)
  local prototype = setmetatable({ name = name }, { __index = like or Base })
  prototype.__index = prototype
  function prototype.new()
    return setmetatable({}, prototype)
  end
  rawset(prototypes, name, prototype)
  return prototype
end

_PANEL_LIST = list("ui/panels")
_COMPONENT_LIST = list("ui/components")

-- like: another panel to inherit from.
function Panel(name, like)
  return declare(_PANEL_LIST, name, like and _PANEL_LIST[like])
end

function Component(name)
  return declare(_COMPONENT_LIST, name)
end

-- Layers from back to front. Panels on the first two belong to the scene, and are also closed when it is reloaded.
Layer = { Hud = 0, Screen = 1, Dialog = 2, Menu = 3, Top = 4 }

Panels = {}

-- The newest panel of each name.
local open = setmetatable({}, { __mode = "v" })

-- The next panel opens by itself, and not because of something that the player did.
local is_unprompted = false

-- Creates a panel and returns its table; the arguments after the layer are passed to its function Open. Nil if it is missing or broken.
-- A panel that defines a layer of its own always uses that.
function Panels.Open(name, layer, ...)
  local known = _PANEL_LIST[name]
  layer = known and known.layer or layer
  local panel = CS.UIMgr.ins:CreatePanelManual(name, layer)
  open[name] = panel
  if panel then
    panel.is_unprompted = is_unprompted
  end
  is_unprompted = false
  if panel and not panel.is_persistent then
    panel:Listen("UI", layer <= Layer.Screen and "SceneLeft" or "ContextChanged", panel.Destroy)
  end
  if panel and panel.Open then
    panel:Open(...)
  end
  return panel
end

-- Marks the next panel as one that the player hasn't asked for, so that it ignores keys that are pressed at once. It can read this in is_unprompted.
function Panels.MarkNextUnprompted()
  EngineApi.EventSystems.EventSystem.current:ExpectPanel(false)
  is_unprompted = true
end

function Panels.IsOpen(name)
  local panel = open[name]
  return panel ~= nil and panel.gameObject and not panel.is_closing
end

function Panels.Close(name)
  if open[name] then
    open[name]:Close()
  end
end
