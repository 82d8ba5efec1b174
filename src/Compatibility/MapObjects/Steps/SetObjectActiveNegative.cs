/*
 * Runs an endless coroutine that only sends Show and Hide commands; the objects change when
 * OnSyncMapCustomCmd receives them. Until startTime has passed, they keep the state they have in
 * the level.
 */
using System.Collections;

namespace Client.MapObjects;

/// <summary>Shows all its objects for a while, then hides them all, again and again.</summary>
public sealed class SetObjectActiveNegative : SyncableMapObject
{
    private const int Show = 1;
    private const int Hide = 2;

    public float startTime;
    public float showTime;
    public float disableTime;
    public GameObject?[] GameObjects = [];

    private bool _hasStart;

    protected override void OnUpdate()
    {
        if (CurrentTime > startTime && !_hasStart)
        {
            // Set before the coroutine starts, as otherwise each later update would start another
            // endless loop.
            _hasStart = true;
            StartCoroutine(StartShowAndHide());
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd is not (Show or Hide))
        {
            return;
        }
        foreach (var target in GameObjects)
        {
            if (target != null)
            {
                target.SetActive(cmd == Show);
            }
        }
    }

    private IEnumerator StartShowAndHide()
    {
        while (true)
        {
            SendMapCustomCmd(Show);
            // With a startTime of 1, a showTime of 2 and a disableTime of 3, Show goes out at
            // about 1, Hide at 3 and Show again at 6.
            yield return new WaitForSeconds(showTime);
            SendMapCustomCmd(Hide);
            yield return new WaitForSeconds(disableTime);
        }
    }
}
