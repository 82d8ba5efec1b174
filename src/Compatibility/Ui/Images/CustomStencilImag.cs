using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Lets the image on its object write to the stencil buffer.</summary>
public sealed class CustomStencilImag : UIBehaviour, IMaterialModifier
{
    private int _stencilValue;

    /// <summary>The image on the same object unless another is set.</summary>
    public Image? img { get; set; }

    public int StencilValue
    {
        get => _stencilValue;
        set
        {
            if (_stencilValue != value)
            {
                _stencilValue = value;
                if (img != null)
                {
                    img.SetMaterialDirty();
                }
            }
        }
    }

    public Material? GetModifiedMaterial(Material? baseMaterial) =>
        baseMaterial is null ? null : StencilMaterial.Add(baseMaterial, _stencilValue, StencilOp.Replace, CompareFunction.Always, ColorWriteMask.All);

    protected override void Start()
    {
        img = img != null ? img : GetComponent<Image>();
        if (img != null)
        {
            img.SetMaterialDirty();
        }
    }
}
