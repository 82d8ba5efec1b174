namespace Client.Presentation;

/// <summary>Where the parts of a template lie in baked light maps. The game's own light is never baked, so it does nothing with them.</summary>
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
