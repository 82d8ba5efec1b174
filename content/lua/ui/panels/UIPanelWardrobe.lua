-- Previews skins on a figure. The player's fighter only gets them from Apply.
local Wardrobe = Panel "UIPanelWardrobe"

local Figures = CS.WPlayerMgr
local KINDS = { "Head", "Suit", "Extra" }
local CARD_SIZE, TALL_CARD_SIZE = EngineApi.Vector2.New(98, 98), EngineApi.Vector2.New(128, 286)

-- The figure stands far from all fights, on the layer of menu figures: the cameras of scenes don't render it.
local FIGURE_OFFSET, FIGURE_LAYER = 5000, 9

function Wardrobe:Awake()
  self:OnClick("Left/Back", self.Back)
  self:OnClick("Right/Apply", self.ApplyAndClose)
  self:OnClick("Middle/Gallery", function()
    self:Apply()
    self:Close(function() Events.fire("Game", "SKIN_GALLERY") end)
  end)
  self.outfit = CS.Wardrobe.StartPreview()
  -- Shows the figure, which can be turned by dragging.
  local view = self:Get("Stage/Figure")
  self.color = CS.StaticData.colorId
  self.figure = Figures.WCreatePlayer(self.color, "", FIGURE_LAYER, FIGURE_OFFSET, view)
  Figures.ShowCustomCameraRT(self.figure, view:GetComponent(EngineApi.UI.RawImage), 380, 480)
  self:AddColors()
  local group = self:Get("Window/Kinds", EngineApi.UI.ToggleGroup)
  for _, name in ipairs(KINDS) do
    local choice = self:Get("Window/Kinds/" .. name, EngineApi.UI.Toggle)
    choice.group = group
    CS.UILuaHelper.ToggleOnValueChanged(choice, function(is_on)
      if is_on then
        self:ShowKind(name)
      end
    end)
  end
  self:Get("Window/Kinds/Head", EngineApi.UI.Toggle).isOn = true
  self:UpdateFigure("wave")
end

function Wardrobe:AddColors()
  local group = self:Get("Stage/Colors", EngineApi.UI.ToggleGroup)
  local colors = CS.WCommonDefine.RoleColors
  for id = 1, #colors do
    local dot = self:AddPart("Stage/Colors", "UIColorDot")
    dot:Show(colors[id - 1], group, id == self.color, function()
      self.color = id
      Figures.UpdatePlayerSkinColor(self.figure, id)
      self:UpdateCardPictures()
    end)
  end
end

function Wardrobe:ShowKind(kind)
  self:DestroyChildren("Window/Skins")
  local is_tall = kind == "Suit"
  self:Get("Window/Skins", EngineApi.UI.GridLayoutGroup).cellSize = is_tall and TALL_CARD_SIZE or CARD_SIZE
  self.cards = {}
  local all = CS.Wardrobe.OfKind(kind)
  for i = 0, #all - 1 do
    local card = self:AddPart("Window/Skins", "UISkinCard")
    card:Show(all[i], self.outfit:Has(all[i].id), function(item) self:ToggleSkin(item) end, is_tall)
    self.cards[#self.cards + 1] = card
  end
  self:UpdateCardPictures()
end

function Wardrobe:UpdateCardPictures()
  local picture_renderer = self:Get("", CS.SkinPictures)
  for _, card in ipairs(self.cards or {}) do
    card:UpdatePicture(self.color, picture_renderer)
  end
end

function Wardrobe:ToggleSkin(item)
  self.outfit:Toggle(item.id)
  for _, card in ipairs(self.cards) do
    card:SetWorn(self.outfit:Has(card.id))
  end
  self:UpdateFigure("cheer")
end

function Wardrobe:UpdateFigure(animation)
  self.outfit:Show(self.figure)
  Figures.SetPlayerAct(self.figure, animation, 0)
end

-- Gives the figure's skins and color to the player's fighter, and saves them.
function Wardrobe:Apply()
  self.outfit:Apply()
  Online.recolor(self.color)
end

function Wardrobe:ApplyAndClose()
  self:Apply()
  self:Back()
end

function Wardrobe:Back()
  self:Close()
end

function Wardrobe:OnDestroy()
  Figures.ReleasePlayer(self.figure)
end
