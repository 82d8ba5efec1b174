namespace Client.Ui;

/// <summary>A cell of an <see cref="LGrid"/>. It is measured and placed by its upper left corner.</summary>
public interface IRecycleItem
{
    Vector2 GetPosition();

    void SetPosition(float x, float y);

    void Translate(Vector2 offset);

    Vector2 GetSize();

    /// <summary>Called for a new cell, with its first entry.</summary>
    void SetIndex(int index);

    /// <summary>Called for a reused cell, with its new entry.</summary>
    void InitFromCache(int index);

    void OnViewShow(int index);

    void OnViewHide(int index);
}
