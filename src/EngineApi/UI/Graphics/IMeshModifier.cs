namespace EngineApi.UI;

/// <summary>Changes the finished mesh of the graphic on its object.</summary>
public interface IMeshModifier
{
    void ModifyMesh(VertexHelper vh);

    void ModifyMesh(Mesh mesh);
}
