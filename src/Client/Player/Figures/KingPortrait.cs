using Client.Match;
using EngineApi.UI;

namespace Client.Player;

/// <summary>The king of a match as they fought, with the crown on. Only as much of them as the picture's shape holds.</summary>
public sealed class KingPortrait : ScriptBehaviour
{
    /// <summary>A place and a layer of its own.</summary>
    private const int FarAway = 6000;
    private const int Layer = 9;

    /// <summary>Of the whole figure, in pixels.</summary>
    private const int Width = 380;
    private const int Height = 480;

    /// <summary>The part of the height that is free above most hats.</summary>
    private const float Above = 0.04f;

    private long _figure;

    public void Show(string uuid)
    {
        if (_figure != 0 || GameMgr.ins?.Players.WithUuid(uuid) is not { Skin: { } skin } king)
        {
            return;
        }
        _figure = WPlayerMgr.WCreatePlayer(king.info.base_info_colorId, "", Layer, FarAway, null);
        new Outfit(skin.Outfit, king.info.skinid).Show(_figure);
        if (WPlayerMgr.GetPlayerBase(_figure) is D3Player figure)
        {
            // The cameras of levels look along the x axis, as far as there is anything.
            figure.transform.localPosition += Vector3.up * FarAway;
            figure.PutCrownOn();
        }
        WPlayerMgr.SetPlayerAct(_figure, "cheer", 0);
        var picture = gameObject.AddComponent<RawImage>();
        picture.raycastTarget = false;
        WPlayerMgr.ShowCustomCameraRT(_figure, picture, Width, Height);
        var shape = picture.rectTransform.rect;
        var shown = shape.height / shape.width * Width / Height;
        picture.uvRect = new Rect(0, 1 - Above - shown, 1, shown);
    }

    protected override void OnDestroy() => WPlayerMgr.ReleasePlayer(_figure);
}
