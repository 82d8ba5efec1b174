using Client.Core;
using Client.Data;
using Client.Presentation;

namespace Client.Player;

/// <summary>What a character says, for a moment above his head.</summary>
public sealed class HeadWord : ScriptBehaviour
{
    private const float Seconds = 3;
    private const float Height = 1.93f;

    public TextMesh? myTextWord;

    private float _left;

    /// <summary>Says one of the phrases that the scripts know.</summary>
    public void ShowWords(string id)
    {
        gameObject.SetActive(true);
        _left = Seconds;
        var head = GetComponentInParent<PlayerRootScript>()!.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.transform;
        (this.FetchComponent<FollowHead>().target, this.FetchComponent<FollowHead>().offsetY) = (head, Height);
        if (myTextWord != null)
        {
            myTextWord.text = Language.Say(StaticData.HeadWord.GetValueOrDefault(id, ""));
        }
    }

    public void HideWords() => gameObject.SetActive(false);

    protected override void Update()
    {
        _left -= Time.deltaTime;
        if (_left < 0)
        {
            HideWords();
        }
    }
}
