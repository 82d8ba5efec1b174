namespace Client.Presentation;

/// <summary>The positions of a template's parts in baked light maps. The game has no baked light, so it doesn't use them.</summary>
public sealed class TemplateLightmapData : ScriptBehaviour
{
    [Serializable]
    public sealed class RendererInfo
    {
        public Renderer? renderer;
        public int lightmapIndex;
        public Vector4 lightmapOffsetScale;
    }

    public List<RendererInfo> m_RendererInfo = [];
}
