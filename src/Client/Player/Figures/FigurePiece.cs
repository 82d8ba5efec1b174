using Client.Data;

namespace Client.Player;

/// <summary>
/// A piece that is made for the figures of the menus, in a folder of <c>SkinShow</c> for its place. Where there is none, a figure wears what
/// fighters wear there.
/// </summary>
internal readonly record struct FigurePiece(string Place, GameObject Made)
{
    private const string MainBone = "Bip01";

    /// <summary>Ends the names of the bones beside the main one.</summary>
    private const string OtherBones = "Bone";

    /// <summary>What takes the colour of the player.</summary>
    private const string SkinTag = "DefaultSkin";

    public static FigurePiece? Load(WDressInfo info) =>
        Skin3dLoader.ins?.Load<GameObject>(info.Folder, $"{info.Folder}/{info.SkinId}.template", ignore_error: true) is { } template
            ? new(info.Place, Object.Instantiate(template))
            : null;

    /// <summary>Answers what now hangs on the figure, to be taken off again.</summary>
    /// <param name="rest">The figure as it stands before it moves: pieces are made for that.</param>
    public List<GameObject> PutOn(GameObject model, GameObject rest, int skinColor, bool isShowSpecial)
    {
        if (WPlayerMgr.GetMaterialBySkinColor(skinColor) is { } skin)
        {
            foreach (var look in Made.GetComponentsInChildren<Renderer>(true).Where(static look => look.CompareTag(SkinTag)))
            {
                look.sharedMaterial = skin;
            }
        }
        if (Made.transform.Find(MainBone) is { } bones)
        {
            return Join(model.transform, bones);
        }
        if (Made.GetComponent<Animator>() is { } animator)
        {
            animator.enabled = isShowSpecial;
        }
        Hang(MountOf(model, Place) ?? model.transform, MountOf(rest, Place) ?? rest.transform);
        return [Made];
    }

    /// <summary>It has bones of its own: what hangs on them goes over to the same bones of the figure.</summary>
    private List<GameObject> Join(Transform model, Transform bones)
    {
        var own = model.GetComponentsInChildren<Transform>(true).DistinctBy(static bone => bone.name).ToDictionary(static bone => bone.name);
        var moves = Made.transform.Cast<Transform>().Where(static child => child.name != MainBone && !child.name.EndsWith(OtherBones, StringComparison.Ordinal))
            .Select(child => (Child: child, Bone: model)).ToList();
        Collect(bones);
        foreach (var (child, bone) in moves)
        {
            child.SetParent(bone, false);
        }
        Object.DestroyImmediate(Made);
        return moves.ConvertAll(static move => move.Child.gameObject);

        void Collect(Transform bone)
        {
            foreach (Transform child in bone)
            {
                if (own.ContainsKey(child.name))
                {
                    Collect(child);
                }
                else
                {
                    moves.Add((child, own.GetValueOrDefault(bone.name) ?? model));
                }
            }
        }
    }

    private void Hang(Transform mount, Transform atRest)
    {
        var piece = Made.transform;
        var (place, turn, size, above) = (atRest.InverseTransformPoint(piece.position), Quaternion.Inverse(atRest.rotation) * piece.rotation,
            piece.localScale, atRest.lossyScale);
        piece.SetParent(mount, false);
        (piece.localPosition, piece.localRotation) = (place, turn);
        piece.localScale = new(size.x / above.x, size.y / above.y, size.z / above.z);
    }

    private static Transform? MountOf(GameObject model, string place) =>
        model.GetComponent<WSkeleton>()?.m_Slot?[place].Alive()
        ?? (Enum.TryParse<SkinPartType>(place, out var type) && model.GetComponent<CharacterSkin>()?.amounts is { } mounts && (int)type < mounts.Length
            ? mounts[(int)type].Alive() : null);
}
