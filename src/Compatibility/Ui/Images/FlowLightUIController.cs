using EngineApi.UI;

namespace Client.Ui;

/// <summary>Moves the textures of a shining material. Animations set the vectors: offset in x and y, scale in z and w.</summary>
public sealed class FlowLightUIController : ScriptBehaviour
{
    private static readonly Vector4 s_identity = new(0, 0, 1, 1);

    private Material? _mat;
    private Vector4 _mainMaskOffsetLast = s_identity;
    private Vector4 _flow1OffsetLast = s_identity;
    private Vector4 _flow2OffsetLast = s_identity;

    public enum flowTypeEnum
    {
        singleFlow = 0,
        doubleFlow = 1,
    }

    public flowTypeEnum flowType { get; set; }

    public Vector4 mainMaskOffset { get; set; } = s_identity;

    public Vector4 flow1Offset { get; set; } = s_identity;

    public Vector4 flow2Offset { get; set; } = s_identity;

    protected override void Start()
    {
        if (GetComponent<Image>() is { } image && image.material is { } shared && shared != Graphic.defaultGraphicMaterial)
        {
            image.material = _mat = new Material(shared);
        }
    }

    protected override void Update()
    {
        if (_mat == null)
        {
            return;
        }
        ApplyIfChanged("_MainMaskTex", mainMaskOffset, ref _mainMaskOffsetLast);
        ApplyIfChanged("_FlowTex", flow1Offset, ref _flow1OffsetLast);
        if (flowType == flowTypeEnum.doubleFlow)
        {
            ApplyIfChanged("_FlowTex2", flow2Offset, ref _flow2OffsetLast);
        }
    }

    private void ApplyIfChanged(string texture, Vector4 value, ref Vector4 last)
    {
        if (value != last)
        {
            last = value;
            _mat!.SetTextureOffset(texture, new Vector2(value.x, value.y));
            _mat.SetTextureScale(texture, new Vector2(value.z, value.w));
        }
    }
}
