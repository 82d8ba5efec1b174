namespace Client.MapObjects;

/// <summary>Shows and hides groups of objects, step by step.</summary>
public sealed class MapObjectActive : StepSequence
{
    public ObjectActiveData_1[] mObjectActiveData_1s = [];

    /// <summary>One step.</summary>
    [Serializable]
    public sealed class ObjectActiveData_1
    {
        public ObjectActiveData_0[] mObjectActiveData_0s = [];

        /// <summary>Seconds until the next step.</summary>
        public float time;
    }

    /// <summary>Objects that a step shows or hides.</summary>
    [Serializable]
    public sealed class ObjectActiveData_0
    {
        public GameObject?[] mGameObjects = [];
        public bool isActive;
    }

    protected override int StepCount => mObjectActiveData_1s.Length;

    protected override float ExecuteStep(int index)
    {
        ForEachObject(index, static (obj, isActive) => obj.SetActive(isActive));
        // Bots leave surfaces that the next step hides.
        ForEachObject((index + 1) % StepCount, static (obj, isActive) => TemporarySurface.SetAboutToVanish(obj, !isActive));
        return mObjectActiveData_1s[index].time;
    }

    private void ForEachObject(int step, Action<GameObject, bool> act)
    {
        foreach (var group in mObjectActiveData_1s[step].mObjectActiveData_0s)
        {
            foreach (var obj in group.mGameObjects)
            {
                if (obj != null)
                {
                    act(obj, group.isActive);
                }
            }
        }
    }
}
