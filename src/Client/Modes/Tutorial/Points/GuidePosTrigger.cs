using Client.Data;
using Client.Player;

namespace Client.Modes;

/// <summary>An object in the level that informs the tutorial about an event.</summary>
public abstract class GuideTriggerBase : ScriptBehaviour
{
    protected abstract GuideTriggerType triggerType { get; }

    /// <summary>Informs the running dramas, which are the parts of the tutorial.</summary>
    public void Trigger() => GuideMgr.ins?.TriggerDrama(triggerType);

    public void Trigger(string key1, string value1)
    {
        if (key1.Length > 0 && value1.Length > 0)
        {
            GuideMgr.ins?.TriggerDrama(triggerType, new Dictionary<string, string> { [key1] = value1 });
        }
    }

    public void Trigger(string key1, string value1, string key2, string value2)
    {
        if (key1.Length > 0 && value1.Length > 0 && key2.Length > 0 && value2.Length > 0 && key1 != key2)
        {
            GuideMgr.ins?.TriggerDrama(triggerType, new Dictionary<string, string> { [key1] = value1, [key2] = value2 });
        }
    }
}

/// <summary>A position that the player has to reach, once.</summary>
public sealed class GuidePosTrigger : GuideTriggerBase
{
    public int posId = 1;

    private bool _hasTriggered;

    protected override GuideTriggerType triggerType => GuideTriggerType.PosTrigger;

    protected override void OnTriggerEnter(Collider other)
    {
        if (!_hasTriggered && PlayerRootScript.IsSelf(other.transform.root.GetComponent<PlayerRootScript>()))
        {
            _hasTriggered = true;
            Trigger("posId", $"{posId}");
            Destroy(gameObject);
        }
    }
}
