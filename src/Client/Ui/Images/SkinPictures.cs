using System.Globalization;
using Client.Data;
using Client.Player;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Images of clothes, worn by a figure in the player's colour. One is rendered in each frame, and they are kept as long as a screen is open.</summary>
public sealed class SkinPictures : ScriptBehaviour
{
    private const int Side = 256;

    /// <summary>The colour in the images that come with the game.</summary>
    private const int UsualColour = 1;

    /// <summary>A place out of all other cameras' sight.</summary>
    private const int FarAway = 8000;
    private const int Layer = 9;

    /// <summary>Between figures that settle at the same time.</summary>
    private const int Apart = 10;

    /// <summary>Frames until a new figure stands in its pose.</summary>
    private const int Settling = 2;

    /// <summary>Outline widths are relative to the image's height, and these images are small.</summary>
    private const float Outline = 4;

    private readonly Dictionary<(int Skin, int Colour), RenderTexture> _taken = [];
    private readonly List<Wish> _wishes = [];
    private Camera? _camera;

    private sealed record Wish(RawImage Image, SkinItem Item, int Colour)
    {
        public D3Player? Figure { get; set; }

        public int PosedAt { get; set; }
    }

    /// <summary>Until its new picture is rendered, the image keeps the last one. If it has none, it is hidden.</summary>
    public void Show(RawImage image, SkinItem item, int colour)
    {
        GiveUp(wish => wish.Image == image);
        if (colour == UsualColour)
        {
            image.texture = UIResourcesLoader.ins?.LoadTexture("Skins", "Skins/" + item.name, ".png");
        }
        else if (_taken.TryGetValue((item.id, colour), out var picture))
        {
            image.texture = picture;
        }
        else
        {
            _wishes.Add(new Wish(image, item, colour));
        }
        image.enabled = image.texture != null;
    }

    /// <summary>A figure that wears it, turned as it looks best.</summary>
    public static D3Player Pose(SkinItem item, int colour, int layer = 0)
    {
        var figure = new GameObject(item.name) { transform = { rotation = Quaternion.Euler(0, item.IsOnBack ? 150 : -62, 0) } }.AddComponent<D3Player>();
        figure.Layer = layer;
        foreach (var place in item.places)
        {
            figure.LoadSkinPart(place.ToString(), item.name, false);
        }
        figure.LoadSkinPart(D3Player.HeadItem, Wardrobe.FindHeadItem([item.id]).ToString(CultureInfo.InvariantCulture), false);
        figure.CreatePhysics(colour);
        foreach (var part in figure.GetComponentsInChildren<SolidRenderer>())
        {
            part.outlineWidth *= Outline;
        }
        return figure;
    }

    /// <summary>Shows the whole figure for suits, and a close-up for everything else.</summary>
    public static void Frame(Camera camera, SkinItem item, Vector3 figure)
    {
        (camera.orthographicSize, var height) = item switch
        {
            { places: [] } => (0.64f, 1.75f),
            { kind: SkinItemKind.Head } => (0.56f, 1.65f),
            { places: [SkinPartType.Neck] } => (0.56f, 1.6f),
            { places: [SkinPartType.Torso] } => (0.7f, 1.1f),
            { places: [SkinPartType.Hip] } => (0.76f, 1.04f),
            { places: [SkinPartType.Hand] } => (0.76f, 1.04f),
            { places: [SkinPartType.Knee] } => (0.93f, 0.87f),
            _ => (1.03f, 0.99f),
        };
        camera.transform.position = figure + new Vector3(-100, height, item.IsOnBack ? 0.14f : 0);
    }

    protected override void Update()
    {
        if (_wishes.Count == 0)
        {
            return;
        }
        GiveUp(static wish => wish.Image == null);
        if (_wishes.Find(static wish => wish.Figure == null) is { } next)
        {
            (next.Figure, next.PosedAt) = (Pose(next.Item, next.Colour, Layer), Time.frameCount);
            next.Figure.transform.position = new Vector3(0, FarAway, next.PosedAt % 8 * Apart);
        }
        if (_wishes is [var first, ..] && Time.frameCount - first.PosedAt >= Settling)
        {
            first.Image.texture = _taken[(first.Item.id, first.Colour)] = Take(first.Item, first.Figure!.transform.position);
            first.Image.enabled = true;
            GiveUp(wish => wish == first);
        }
    }

    protected override void OnDestroy()
    {
        GiveUp(static _ => true);
        foreach (var picture in _taken.Values)
        {
            Destroy(picture);
        }
        if (_camera != null)
        {
            Destroy(_camera.gameObject);
        }
    }

    private void GiveUp(Predicate<Wish> which)
    {
        foreach (var wish in _wishes.FindAll(which))
        {
            _wishes.Remove(wish);
            if (wish.Figure != null)
            {
                Destroy(wish.Figure.gameObject);
            }
        }
    }

    private RenderTexture Take(SkinItem item, Vector3 place)
    {
        if (_camera == null)
        {
            _camera = new GameObject("SkinCamera") { transform = { rotation = Quaternion.Euler(0, 90, 0) } }.AddComponent<Camera>();
            (_camera.orthographic, _camera.enabled, _camera.cullingMask) = (true, false, 1 << Layer);
            (_camera.clearFlags, _camera.backgroundColor) = (CameraClearFlags.SolidColor, Color.clear);
        }
        var picture = new RenderTexture(Side, Side);
        _camera.targetTexture = picture;
        Frame(_camera, item, place);
        _camera.Render();
        return picture;
    }
}
