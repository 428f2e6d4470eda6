using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Ui;

/// <summary>A pooled image that flies across the screen. Get one from <see cref="UIPooldObjects"/>.</summary>
public sealed class UIImagePooled(ObjectPool<UIImagePooled> pool, Vector2 size) : UIScript, IPoolable
{
    private Canvas? canvas;

    public Image Image => field ??= Object.Get<Image>()!;

    /// <summary>Whether the image has been taken from its pool and not returned yet.</summary>
    public bool IsInUse { get; private set; }

    /// <summary>Sets the sprite and, optionally, the size.</summary>
    /// <param name="sprite">The sprite to show.</param>
    /// <param name="size">Size in canvas units, or zero to keep the default size.</param>
    public void Setup(Sprite? sprite, Vector2 size = default)
    {
        Image.Sprite = sprite;
        if (size != default) Object.Rect.SizeDelta = size;
    }

    /// <summary>Changes the image's sorting order until it returns to its pool. A negative order puts the image behind the pages.</summary>
    public void SetSorting(int order)
    {
        canvas ??= Object.Add<Canvas>();
        canvas.HasOwnSorting = true;
        canvas.SortingOrder = order;
    }

    /// <summary>Returns the image to its pool. Does nothing if it is already there.</summary>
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
