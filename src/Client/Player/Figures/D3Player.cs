using System.Globalization;
using Client.Core;
using Client.Data;
using EngineApi.UI;

namespace Client.Player;

/// <summary>A figure with a fighter's skeleton but without physics. It wears the same outfits.</summary>
public sealed class D3Player : PlayerBase
{
    /// <summary>The part name of an object on the head. It has no <see cref="SkinPartType"/>: the head can also wear a garment.</summary>
    public const string Headgear = "Topper";

    private const string DefaultSkeleton = "1";

    /// <summary>Objects whose names end like this are effects for special moments.</summary>
    private const string SpecialSuffix = "Show";

    private readonly Dictionary<string, WDressInfo> _outfit = [];
    private readonly List<GameObject> _clothes = [];
    private readonly Stack<TouchPad> _touchPads = [];
    private GameObject? _model;
    private TargetTurn? _turn;
    private RenderTexture? _renderTexture;
    private int _skinColor;

    /// <summary>Whether the next <see cref="LoadSkinPart"/> begins a new outfit.</summary>
    private bool _startsNewOutfit;

    /// <summary>The layer of all its objects; the figure's own camera only sees this one.</summary>
    [NotCloned] public int Layer { get; set; }

    [NotCloned] public string Skeleton { get; set; } = "";

    private GameObject? SkeletonTemplate
    {
        get
        {
            // Scripts may leave the name empty.
            var name = string.IsNullOrEmpty(Skeleton) ? DefaultSkeleton : Skeleton;
            return Skin3dLoader.ins?.Load<GameObject>("Skeleton/" + name, $"Skeleton/{name}/{name}.template");
        }
    }

    /// <summary>Builds the figure in a color. It gets no physics, despite the name.</summary>
    public void CreatePhysics(int skinColor)
    {
        _skinColor = skinColor;
        Build(Skeleton, false);
    }

    /// <summary>Adds the crown that winners of levels wear, above a garment on the head. The figure then stands lower, so that the crown is visible.</summary>
    public void AddCrown()
    {
        if (_model == null || _model.GetComponentInChildren<PlayerHeadVisual>(true) is not { } head)
        {
            return;
        }
        var crown = Template.Load("Effects/Battle/parts/crown.template").Instantiate().transform;
        crown.SetParent(head.transform, false);
        var top = _model.GetComponentInChildren<SkinPartHead>(true) is { } garment ? garment.offset : SkinPartHead.DefaultOffset;
        // The crown is made for fighters, who are seen from the side.
        (crown.localPosition, crown.localRotation) = (new Vector3(0, top - 0.15f, 0), Quaternion.Euler(0, 90, 0));
        crown.localScale = Vector3.one * 0.62f;
        Utils.ChangeLayer(crown, Layer);
        _model.transform.localPosition = Vector3.down * 0.3f;
    }

    /// <summary>The name that scripts use for a body part. It can have several pieces, such as a suit and a cape: "Torso", "Torso_2".</summary>
    public static string GetPartName(SkinPartType slot, int number) =>
        number == 1 ? slot.ToString() : string.Create(CultureInfo.InvariantCulture, $"{slot}_{number}");

    public override void UpdateSkinColor(int skinColor)
    {
        if (skinColor != _skinColor)
        {
            CreatePhysics(skinColor);
        }
    }

    public override void LoadSkinPart(string part, string id, bool isAni)
    {
        if (_startsNewOutfit)
        {
            _startsNewOutfit = false;
            _outfit.Clear();
        }
        _outfit[part] = new WDressInfo(part, id);
    }

    public override void StartLoad(string skeleton, bool isShowSpecail)
    {
        _startsNewOutfit = true;
        Build(skeleton, isShowSpecail);
    }

    public override void SetTouchPad(GameObject? touch)
    {
        if (touch == null)
        {
            _touchPads.TryPop(out _);
        }
        else if (touch.GetComponent<TouchPad>() is { } pad)
        {
            _touchPads.Push(pad);
        }
        UseTouchPad();
    }

    public override void TurnTo(float angle) => _turn.Alive()?.TurnTo(angle);

    public override void ShowCustomCameraRT(RawImage img, int width, int height)
    {
        // Rendered at twice the size in which it is shown. The quality level decides on further anti-aliasing, which is slow where the processor renders.
        _renderTexture = _renderTexture.Alive() ?? new RenderTexture(width * 2, height * 2, antiAliasing: QualitySettings.antiAliasing);
        img.texture = _renderTexture;
        // The misspelt name stays, since scripts may look for it.
        var camera = new GameObject("CameraNdoe").AddComponent<Camera>();
        camera.transform.SetParent(transform, false);
        (camera.transform.localPosition, camera.transform.localRotation) = (new Vector3(0, 0.93f, 3.4f), Quaternion.Euler(-1.9f, -180, 0));
        (camera.clearFlags, camera.backgroundColor) = (CameraClearFlags.SolidColor, Color.clear);
        (camera.depth, camera.cullingMask, camera.targetTexture) = (40, 1 << Layer, _renderTexture);
        (camera.fieldOfView, camera.nearClipPlane, camera.farClipPlane) = (40, 0.03f, 200);
    }

    public override void DestroyPlayer() => Destroy(gameObject);

    protected override void OnDestroy()
    {
        if (_renderTexture != null)
        {
            Destroy(_renderTexture);
        }
    }

    private void Build(string skeleton, bool showsEffects)
    {
        if (_model == null || skeleton != Skeleton)
        {
            DestroyImmediate(_model);
            Skeleton = skeleton;
            _model = SkeletonTemplate is { } template ? Instantiate(template, transform) : null;
            _turn = null;
            UseTouchPad();
        }
        if (_model == null)
        {
            return;
        }
        Dress(_model, showsEffects);
        foreach (var part in _model.GetComponentsInChildren<Transform>(true))
        {
            part.gameObject.layer = Layer;
            if (part.name.EndsWith(SpecialSuffix, StringComparison.Ordinal))
            {
                part.gameObject.SetActive(showsEffects);
            }
        }
    }

    private void Dress(GameObject model, bool showsEffects)
    {
        var color = (WPlayerMgr.GetMaterialBySkinColor(_skinColor) ?? WPlayerMgr.GetMaterialBySkinColor(1))?.color ?? Color.white;
        model.GetComponentInChildren<PlayerHeadVisual>(true)?.SetColor(color, _skinColor);
        var parts = SkinParts.Create();
        _clothes.ForEach(DestroyImmediate);
        _clothes.Clear();
        foreach (var info in _outfit.Values)
        {
            if (!info.IsValid || info.Part == Headgear)
            {
                continue;
            }
            if (FigureGarment.Load(info) is { } garment)
            {
                _clothes.AddRange(garment.Attach(model, SkeletonTemplate!, _skinColor, showsEffects));
            }
            else if (Enum.TryParse<SkinPartType>(info.Slot, out var slot))
            {
                parts.Add((int)slot, info.SkinId);
            }
        }
        var visible = model.GetComponent<CharacterSkin>()?.Wear(parts) ?? CONST.Config.JOINT_ALL_VISIBLE;
        Costumes.RemoveAll(model);
        if (_outfit.TryGetValue(Headgear, out var headgear) && int.TryParse(headgear.SkinId, CultureInfo.InvariantCulture, out var number))
        {
            Costumes.PutOnHead(model, number);
        }
        var limbs = model.GetComponentInChildren<TagPlayerRenderers>(true)?.GetComponentsInChildren<HoseRenderer>(true) ?? [];
        for (var i = 0; i < limbs.Length; i++)
        {
            (limbs[i].color, limbs[i].enabled) = (color, (visible & 1 << i) != 0);
        }
    }

    private void UseTouchPad()
    {
        if (_model != null)
        {
            _turn = _turn.Alive() ?? _model.AddComponent<TargetTurn>();
            _turn.m_TouchPad = _touchPads.TryPeek(out var pad) ? pad : null;
        }
    }
}
