-- Tries clothes on a figure; the player's fighter only gets what is kept.
local Wardrobe = Panel "UIPanelWardrobe"

local Figures = CS.WPlayerMgr
local KINDS = { "Head", "Suit", "Extra" }
local CARD, TALL_CARD = EngineApi.Vector2.New(98, 98), EngineApi.Vector2.New(128, 286)

-- The figure stands far from all fights, on a layer that no other camera renders.
local FAR_AWAY, LAYER = 5000, 9

function Wardrobe:Awake()
  self:OnClick("Left/Back", self.Back)
  self:OnClick("Right/Keep", self.Keep)
  self:OnClick("Middle/Gallery", function()
    self:Take()
    self:Close(function() Events.fire("Game", "SKIN_GALLERY") end)
  end)
  self.fitting = CS.Wardrobe.Try()
  local figure = self:Get("Stage/Figure")
  self.colour = CS.StaticData.colorId
  self.figure = Figures.WCreatePlayer(self.colour, "", LAYER, FAR_AWAY, figure)
  Figures.ShowCustomCameraRT(self.figure, figure:GetComponent(EngineApi.UI.RawImage), 380, 480)
  self:AddColours()
  local group = self:Get("Sheet/Kinds", EngineApi.UI.ToggleGroup)
  for _, name in ipairs(KINDS) do
    local choice = self:Get("Sheet/Kinds/" .. name, EngineApi.UI.Toggle)
    choice.group = group
    CS.UILuaHelper.ToggleOnValueChanged(choice, function(is_on)
      if is_on then
        self:ShowKind(name)
      end
    end)
  end
  self:Get("Sheet/Kinds/Head", EngineApi.UI.Toggle).isOn = true
  self:Dress("wave")
end

function Wardrobe:AddColours()
  local group = self:Get("Stage/Colours", EngineApi.UI.ToggleGroup)
  local colours = CS.WCommonDefine.RoleColors
  for id = 1, #colours do
    local dot = self:AddPart("Stage/Colours", "UIColourDot")
    dot:Show(colours[id - 1], group, id == self.colour, function()
      self.colour = id
      Figures.UpdatePlayerSkinColor(self.figure, id)
      self:PaintCards()
    end)
  end
end

function Wardrobe:ShowKind(kind)
  self:Empty("Sheet/Things")
  local is_tall = kind == "Suit"
  self:Get("Sheet/Things", EngineApi.UI.GridLayoutGroup).cellSize = is_tall and TALL_CARD or CARD
  self.cards = {}
  local all = CS.Wardrobe.OfKind(kind)
  for i = 0, #all - 1 do
    local card = self:AddPart("Sheet/Things", "UISkinCard")
    card:Show(all[i], self.fitting:Has(all[i].id), function(item) self:Change(item) end, is_tall)
    self.cards[#self.cards + 1] = card
  end
  self:PaintCards()
end

function Wardrobe:PaintCards()
  local pictures = self:Get("", CS.SkinPictures)
  for _, card in ipairs(self.cards or {}) do
    card:UpdatePicture(self.colour, pictures)
  end
end

function Wardrobe:Change(item)
  self.fitting:Change(item.id)
  for _, card in ipairs(self.cards) do
    card:SetWorn(self.fitting:Has(card.id))
  end
  self:Dress("cheer")
end

function Wardrobe:Dress(act)
  self.fitting:Show(self.figure)
  Figures.SetPlayerAct(self.figure, act, 0)
end

-- The player takes over what the figure wears.
function Wardrobe:Take()
  self.fitting:Keep()
  Online.recolour(self.colour)
end

function Wardrobe:Keep()
  self:Take()
  self:Back()
end

function Wardrobe:Back()
  self:Close()
end

function Wardrobe:OnDestroy()
  Figures.ReleasePlayer(self.figure)
end
