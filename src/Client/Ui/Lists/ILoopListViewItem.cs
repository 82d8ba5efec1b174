namespace Client.Ui;

/// <summary>A cell that a <see cref="LoopScrollRect"/> keeps its notes in. Entries count from 0.</summary>
public interface ILoopListViewItem
{
    /// <summary>From its middle to that of the view.</summary>
    float DistanceWithViewPortSnapCenter { get; set; }

    /// <summary>From the content's beginning.</summary>
    float StartPosOffset { get; set; }

    /// <summary>Its place within the content.</summary>
    Vector2 ItemOffset { get; set; }

    /// <summary>The frame in which it was last filled.</summary>
    int ItemCreatedCheckFrameCount { get; set; }

    /// <summary>The room behind it.</summary>
    float Padding { get; set; }

    RectTransform CachedRectTransform { get; }

    string? ItemPrefabName { get; set; }

    int ItemIndex { get; set; }

    /// <summary>No other cell of the list has it.</summary>
    int ItemId { get; set; }

    bool IsInitHandlerCalled { get; set; }

    LoopScrollRect? ParentListView { get; set; }

    float TopY { get; }

    float BottomY { get; }

    float LeftX { get; }

    float RightX { get; }

    float ItemSize { get; }

    float ItemSizeWithPadding { get; }

    void OnViewShow(int index);

    void OnViewHide();
}
