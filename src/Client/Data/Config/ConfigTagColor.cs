namespace Client.Data;

/// <summary>Colors of the tags in the lists of maps.</summary>
public sealed class ConfigTagColor : ConfigBase
{
    public List<Color> m_tagColors = [];

    public Color GetColor(int index) => index >= 0 && index < m_tagColors.Count ? m_tagColors[index] : new Color(0.5f, 0.5f, 0.5f, 1);
}
