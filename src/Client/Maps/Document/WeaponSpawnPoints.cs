/*
 * Carries weapon spawn points between the scene's tags and the document as two parallel lists,
 * where the same index means the same point. Fill rebuilds both lists from the tags, and Emplace
 * writes them back by position, so the tags must come in the same order both times.
 */
namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>Where weapons appear, and which ones.</summary>
    public sealed class WeaponSpawnPoints : SerializeBase
    {
        public List<Vector3> points = [];

        /// <summary>The weapons of each point, in the order of the points.</summary>
        public List<Array> ids = [];

        /// <summary>
        /// Looks at positions only; the number of weapon lists may differ from the number of
        /// points.
        /// </summary>
        public override bool IsValid() => points.Count > 0;

        public override void Fill(object source)
        {
            if (source is IEnumerable<EditorWeaponSpawnPointTag> tags)
            {
                points = [.. tags.Select(tag => (Vector3)tag.transform.position)];
                ids = [.. tags.Select(tag => new Array { ids = [.. tag.weapon_ids] })];
            }
            else
            {
                WarnOfTypeMismatch(source);
            }
        }

        public override void Emplace(object target)
        {
            if (target is not IEnumerable<EditorWeaponSpawnPointTag> tags)
            {
                WarnOfTypeMismatch(target);
                return;
            }
            // Each list has its own bound: with three tags, two points and one weapon list, the
            // first tag gets both, the second only a position, and the third stays as it is.
            foreach (var (tag, i) in tags.Select((tag, i) => (tag, i)))
            {
                if (i < points.Count)
                {
                    tag.transform.position = points[i];
                }
                if (i < ids.Count)
                {
                    tag.weapon_ids = ids[i].ids;
                }
            }
        }

        /// <summary>The weapons of one point.</summary>
        public sealed class Array : Record
        {
            /// <summary>Weapon ids; -1 is an empty slot.</summary>
            public List<int> ids = [];
        }
    }
}
