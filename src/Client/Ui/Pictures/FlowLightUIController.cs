/*
 * Passes animated vectors on to the textures of an image's material. Start gives the image its own
 * copy of the material, and Update then sends the vectors that differ from the last ones sent.
 */
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Moves the textures of a shining material. Whatever animates it sets the vectors: offset in x and y, scale in z and w.</summary>
public sealed class FlowLightUIController : ScriptBehaviour
{
    private static readonly Vector4 s_rest = new(0, 0, 1, 1);

    private Material? mat;
    /// <summary>
    /// Starting at rest means that the material keeps its own offsets and scales until a vector
    /// first changes.
    /// </summary>
    private Vector4 mainMaskOffset_last = s_rest;
    private Vector4 flow1Offset_last = s_rest;
    private Vector4 flow2Offset_last = s_rest;

    public enum flowTypeEnum
    {
        singleFlow = 0,
        doubleFlow = 1,
    }

    public flowTypeEnum flowType { get; set; }

    public Vector4 mainMaskOffset { get; set; } = s_rest;

    public Vector4 flow1Offset { get; set; } = s_rest;

    public Vector4 flow2Offset { get; set; } = s_rest;

    protected override void Start()
    {
        // Without an image or a special material, mat stays null and Update does nothing.
        if (GetComponent<Image>() is { } image && image.material is { } shared && shared != Graphic.defaultGraphicMaterial)
        {
            // Changing the shared material would move the textures of every image that uses it.
            image.material = mat = new Material(shared);
        }
    }

    protected override void Update()
    {
        if (mat is null)
        {
            return;
        }
        Send("_MainMaskTex", mainMaskOffset, ref mainMaskOffset_last);
        Send("_FlowTex", flow1Offset, ref flow1Offset_last);
        // A second vector changed during singleFlow is sent once the type becomes doubleFlow.
        if (flowType == flowTypeEnum.doubleFlow)
        {
            Send("_FlowTex2", flow2Offset, ref flow2Offset_last);
        }
    }

    private void Send(string texture, Vector4 value, ref Vector4 last)
    {
        if (value != last)
        {
            last = value;
            // (0.5, 0, 2, 1) becomes offset (0.5, 0) and scale (2, 1).
            mat!.SetTextureOffset(texture, new Vector2(value.x, value.y));
            mat.SetTextureScale(texture, new Vector2(value.z, value.w));
        }
    }
}
