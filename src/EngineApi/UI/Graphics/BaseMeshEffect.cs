using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Changes the mesh of the graphic on its object before it is drawn.</summary>
public abstract class BaseMeshEffect : UIBehaviour, IMeshModifier
{
    protected Graphic? graphic => GetComponent<Graphic>();

    public abstract void ModifyMesh(VertexHelper vh);

    public virtual void ModifyMesh(Mesh mesh)
    {
        var vertices = new VertexHelper();
        vertices.ReadFrom(mesh);
        ModifyMesh(vertices);
        vertices.FillMesh(mesh);
    }

    protected override void OnEnable() => Redraw();

    protected override void OnDisable() => Redraw();

    protected void Redraw() => graphic?.SetVerticesDirty();
}
