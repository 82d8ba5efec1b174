using System.Globalization;
using Client.Data;
using Client.Player;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Pictures of things to wear, on somebody of the player's own colour. They are taken one after another, and kept as long as a screen is open.</summary>
public sealed class SkinPictures : ScriptBehaviour
{
    private const int Side = 256;

    /// <summary>That of the pictures that come with the game. They are shown until there are others.</summary>
    private const int UsualColour = 1;

    /// <summary>A place out of all other cameras' sight.</summary>
    private const int FarAway = 8000;
    private const int Layer = 9;

    /// <summary>Frames until a new figure stands in its pose.</summary>
    private const int Settling = 2;

    /// <summary>Outlines are as wide as the picture is high, and these are small.</summary>
    private const float Outline = 4;

    private readonly Dictionary<(int Skin, int Colour), RenderTexture> _taken = [];
    private readonly List<(RawImage Image, SkinItem Item, int Colour)> _wanted = [];
    private Camera? _camera;
    private D3Player? _figure;
    private int _settled;

    /// <summary>The image keeps what it shows until the picture is taken.</summary>
    public void Show(RawImage image, SkinItem item, int colour)
    {
        _wanted.RemoveAll(wish => wish.Image == image);
        if (colour == UsualColour || image.texture == null)
        {
            image.texture = UIResourcesLoader.ins?.LoadTexture("Skins", "Skins/" + item.name, ".png");
        }
        if (colour == UsualColour)
        {
            return;
        }
        if (_taken.TryGetValue((item.id, colour), out var picture))
        {
            image.texture = picture;
        }
        else
        {
            _wanted.Add((image, item, colour));
        }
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
        figure.LoadSkinPart(D3Player.Topper, Wardrobe.TopperOf([item.id]).ToString(CultureInfo.InvariantCulture), false);
        figure.CreatePhysics(colour);
        foreach (var part in figure.GetComponentsInChildren<SolidRenderer>())
        {
            part.outlineWidth *= Outline;
        }
        return figure;
    }

    /// <summary>Suits show the whole figure, all else is seen from near.</summary>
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
        _wanted.RemoveAll(static wish => wish.Image == null);
        if (_wanted.Count == 0)
        {
            return;
        }
        var (image, item, colour) = _wanted[0];
        if (_figure == null)
        {
            _figure = Pose(item, colour, Layer);
            _figure.transform.position = Vector3.up * FarAway;
            _settled = 0;
        }
        else if (++_settled >= Settling)
        {
            // The wish may have changed while the figure settled.
            if (_figure.name == item.name)
            {
                image.texture = _taken[(item.id, colour)] = Take(item);
                _wanted.RemoveAt(0);
            }
            DestroyImmediate(_figure.gameObject);
        }
    }

    protected override void OnDestroy()
    {
        foreach (var picture in _taken.Values)
        {
            Destroy(picture);
        }
        if (_figure != null)
        {
            Destroy(_figure.gameObject);
        }
        if (_camera != null)
        {
            Destroy(_camera.gameObject);
        }
    }

    private RenderTexture Take(SkinItem item)
    {
        if (_camera == null)
        {
            _camera = new GameObject("SkinCamera") { transform = { rotation = Quaternion.Euler(0, 90, 0) } }.AddComponent<Camera>();
            (_camera.orthographic, _camera.enabled, _camera.cullingMask) = (true, false, 1 << Layer);
            (_camera.clearFlags, _camera.backgroundColor) = (CameraClearFlags.SolidColor, Color.clear);
        }
        var picture = new RenderTexture(Side, Side);
        _camera.targetTexture = picture;
        Frame(_camera, item, _figure!.transform.position);
        _camera.Render();
        return picture;
    }
}
