using Client.Match;
using Client.Player;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>An image of a player of the match in their outfit, cropped to the shape of its area.</summary>
public sealed class FighterPortrait : ScriptBehaviour
{
    /// <summary>The figures stand far away from the level, and on a layer of their own.</summary>
    private const int FigureOffset = 6000;
    private const int Layer = 9;

    /// <summary>The distance between two figures, so that no image shows both; after the last slot the first one is reused.</summary>
    private const int FigureSpacing = 20;
    private const int FigureSlots = 16;

    /// <summary>The ratio of height to width of an image with the whole figure.</summary>
    private const float HeightToWidth = 1.26f;

    /// <summary>How much of the image is empty above most hats, as a part of its height.</summary>
    private const float TopMargin = 0.04f;

    private PlayerRootScript? _fighter;
    private (List<string>?[] Garments, int Headgear, int Color) _shownLooks;
    private long _figureId;

    /// <summary>Whether the figure cheers, and wears the crown.</summary>
    public bool isKing;

    public void Show(string uuid)
    {
        _fighter = GameMgr.ins?.Players.FindByUuid(uuid);
        Refresh();
    }

    /// <summary>Checks each frame, since the outfits of remote players arrive later than the players.</summary>
    protected override void Update() => Refresh();

    protected override void OnDestroy() => WPlayerMgr.ReleasePlayer(_figureId);

    private void Refresh()
    {
        if (_fighter == null || _fighter.Skin.Alive() is not { } skin || _shownLooks == (skin.Garments, _fighter.info.skinid, _fighter.info.base_info_colorId))
        {
            return;
        }
        _shownLooks = (skin.Garments, _fighter.info.skinid, _fighter.info.base_info_colorId);
        var isNew = _figureId == 0;
        if (isNew)
        {
            _figureId = WPlayerMgr.WCreatePlayer(_shownLooks.Color, "", Layer, FigureOffset, null);
        }
        WPlayerMgr.UpdatePlayerSkinColor(_figureId, _shownLooks.Color);
        new Outfit(_shownLooks.Garments, _shownLooks.Headgear).Show(_figureId);
        if (isNew)
        {
            CreateImage();
        }
    }

    private void CreateImage()
    {
        if (WPlayerMgr.GetPlayerBase(_figureId) is D3Player figure)
        {
            // Also moved up: the cameras of levels look along the x axis, and would show the figure at any distance.
            figure.transform.localPosition += Vector3.up * (FigureOffset + _figureId % FigureSlots * FigureSpacing);
            if (isKing)
            {
                figure.AddCrown();
                WPlayerMgr.SetPlayerAct(_figureId, "cheer", 0);
            }
        }
        var image = gameObject.AddComponent<RawImage>();
        image.raycastTarget = false;
        var shape = image.rectTransform.rect;
        WPlayerMgr.ShowCustomCameraRT(_figureId, image, (int)shape.width, (int)(shape.width * HeightToWidth));
        var visiblePart = shape.height / shape.width / HeightToWidth;
        image.uvRect = new Rect(0, 1 - TopMargin - visiblePart, 1, visiblePart);
    }
}
