using Client.Match;
using Client.Player;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>An image of a player of the match in their outfit, cropped to the shape of its area.</summary>
public sealed class FighterPortrait : ScriptBehaviour
{
    /// <summary>A place and a layer of its own.</summary>
    private const int FarAway = 6000;
    private const int Layer = 9;

    /// <summary>Between figures, so that no image shows two; after so many the places are used again.</summary>
    private const int Apart = 20;
    private const int Places = 16;

    /// <summary>Height to width of an image with the whole figure.</summary>
    private const float Slimness = 1.26f;

    /// <summary>The part of the height that is free above most hats.</summary>
    private const float Above = 0.04f;

    private PlayerRootScript? _fighter;
    private (List<string>?[] Outfit, int Topper, int Colour) _looks;
    private long _figure;

    /// <summary>The figure cheers, and wears the crown.</summary>
    public bool isKing;

    public void Show(string uuid)
    {
        _fighter = GameMgr.ins?.Players.WithUuid(uuid);
        Refresh();
    }

    /// <summary>The outfits of remote players arrive a moment after them.</summary>
    protected override void Update() => Refresh();

    protected override void OnDestroy() => WPlayerMgr.ReleasePlayer(_figure);

    private void Refresh()
    {
        if (_fighter == null || _fighter.Skin.Alive() is not { } skin || _looks == (skin.Outfit, _fighter.info.skinid, _fighter.info.base_info_colorId))
        {
            return;
        }
        _looks = (skin.Outfit, _fighter.info.skinid, _fighter.info.base_info_colorId);
        var isNew = _figure == 0;
        if (isNew)
        {
            _figure = WPlayerMgr.WCreatePlayer(_looks.Colour, "", Layer, FarAway, null);
        }
        WPlayerMgr.UpdatePlayerSkinColor(_figure, _looks.Colour);
        new Outfit(_looks.Outfit, _looks.Topper).Show(_figure);
        if (isNew)
        {
            Begin();
        }
    }

    private void Begin()
    {
        if (WPlayerMgr.GetPlayerBase(_figure) is D3Player figure)
        {
            // High up, since the cameras of levels look along the x axis, as far as there is anything.
            figure.transform.localPosition += Vector3.up * (FarAway + _figure % Places * Apart);
            if (isKing)
            {
                figure.AddCrown();
                WPlayerMgr.SetPlayerAct(_figure, "cheer", 0);
            }
        }
        var picture = gameObject.AddComponent<RawImage>();
        picture.raycastTarget = false;
        var shape = picture.rectTransform.rect;
        WPlayerMgr.ShowCustomCameraRT(_figure, picture, (int)shape.width, (int)(shape.width * Slimness));
        var shown = shape.height / shape.width / Slimness;
        picture.uvRect = new Rect(0, 1 - Above - shown, 1, shown);
    }
}
