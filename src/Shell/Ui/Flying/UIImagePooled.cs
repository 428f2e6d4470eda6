using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Ui;

/// <summary>A picture that flies over the pages. It comes from <see cref="UIPooldObjects"/> and goes back there.</summary>
public sealed class UIImagePooled(ObjectPool<UIImagePooled> pool, Vector2 size) : UIScript, IPoolable
{
    private Canvas? canvas;

    public Image Image => field ??= Object.Get<Image>()!;

    /// <summary>It has not gone back yet.</summary>
    public bool IsInUse { get; private set; }

    /// <param name="size">Zero keeps the usual one.</param>
    public void Setup(Sprite? sprite, Vector2 size = default)
    {
        Image.Sprite = sprite;
        if (size != default) Object.Rect.SizeDelta = size;
    }

    /// <summary>Draws it in another place among the canvases, until it goes back: below 0 behind the pages.</summary>
    public void SetSorting(int order)
    {
        canvas ??= Object.Add<Canvas>();
        (canvas.HasOwnSorting, canvas.SortingOrder) = (true, order);
    }

    /// <summary>Ends its flight. Doing so twice is harmless.</summary>
    public void Return()
    {
        if (IsInUse && IsExist()) pool.Release(this);
    }

    public void Reinit()
    {
        IsInUse = true;
        Object.SetActive(true);
    }

    public void CleanUp()
    {
        IsInUse = false;
        canvas?.HasOwnSorting = false;
        Object.Rect.SizeDelta = size;
        Object.SetActive(false);
    }

    public bool IsExist() => !IsDestroyed;
}
