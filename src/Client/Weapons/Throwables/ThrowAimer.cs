namespace Client.Weapons;

/// <summary>The mark on a character that shows where he would throw.</summary>
public sealed class ThrowAimer : ScriptBehaviour
{
    private SpriteRenderer? sp;

    public void SetColor(Color c)
    {
        if (sp != null)
        {
            sp.color = c;
        }
    }

    protected override void Awake() => sp = GetComponentInChildren<SpriteRenderer>(true);
}
