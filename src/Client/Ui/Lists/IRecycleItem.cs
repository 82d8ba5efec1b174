namespace Client.Ui;

/// <summary>A cell of an <see cref="LGrid"/>. Its position is that of its upper left corner.</summary>
public interface IRecycleItem
{
    Vector2 GetPosition();

    void SetPosition(float x, float y);

    void Translate(Vector2 offset);

    Vector2 GetSize();

    /// <summary>Called for a new cell, with the index of its entry.</summary>
    void SetIndex(int index);

    /// <summary>Called for a reused cell, with the index of its new entry.</summary>
    void InitFromCache(int index);

    void OnViewShow(int index);

    void OnViewHide(int index);
}
