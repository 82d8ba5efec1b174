-- Panels and components. Each is a file named like its template: ui/panels/Shop.lua, ui/components/ShopItem.lua.
--
--   local Shop = Panel "Shop"
--
--   function Shop:Awake()                                  -- also Start, OnShow, OnClose, OnDestroy
--     self.title = self:Get("Title", EngineApi.UI.Text)
--     self.title.text = "Shop"
--     self:OnClick("Close", self.Hide)                     -- calls self:Hide()
--     self:Listen("Shop", "CHANGED", self.Refresh)         -- until the panel is destroyed
--   end
--
-- The host gives every object gameObject, transform and cs (its own component).
local Base = {}

-- Something below this object: the child itself, or its component of a type.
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

function Base:OnClick(path, handler)
  self:Get(path, EngineApi.UI.Button).onClick:AddListener(function()
    handler(self)
  end)
end

function Base:Listen(ns, name, handler)
  Events.add(ns, name, handler, self)
end

function Base:Hide()
  self.gameObject:SetActive(false)
end

function Base:dtor()
  Events.remove(self)
end

-- A list of prototypes whose files are read when the host first asks for them.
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

local function declare(prototypes, name)
  local prototype = setmetatable({ name = name }, { __index = Base })
  prototype.__index = prototype
  function prototype.new()
    return setmetatable({}, prototype)
  end
  rawset(prototypes, name, prototype)
  return prototype
end

_PANEL_LIST = list("ui/panels")
_COMPONENT_LIST = list("ui/components")

function Panel(name)
  return declare(_PANEL_LIST, name)
end

function Component(name)
  return declare(_COMPONENT_LIST, name)
end
