using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Pool;

namespace Kelthorn.Ui;

/// <summary>A small picture that flies across the menus; <see cref="UIPooldObjects"/> hands it out and takes it back.</summary>
public sealed class UIImagePooled : UIScript, IPoolable
{
    private static readonly Vector2 usualSize = new(44);

    private readonly Image image;
    private readonly Action<UIImagePooled> release;
    private bool isInUse = true;

    private UIImagePooled(Image image, Action<UIImagePooled> release) => (this.image, this.release) = (image, release);

    public float Alpha { set => image.Alpha = value; }

    internal static UIImagePooled Create(RectTransform parent, Action<UIImagePooled> release)
    {
        var image = new SceneObject("Flying", parent).Add(new Image { IsTarget = false });
        image.Rect.SizeDelta = usualSize;
        return image.Object.Add(new UIImagePooled(image, release));
    }

    /// <param name="size">In canvas units; as it is if null.</param>
    public void Setup(Sprite? sprite, Vector2? size = null)
    {
        image.Sprite = sprite;
        if (size is { } wanted) image.Rect.SizeDelta = wanted;
    }

    /// <summary>It has landed. A second time does nothing.</summary>
    public void Return()
    {
        if (!isInUse) return;
        isInUse = false;
        release(this);
    }

    public void Reinit()
    {
        isInUse = true;
        Object.SetActive(true);
    }

    public void CleanUp()
    {
        Object.SetActive(false);
        image.Rect.SizeDelta = usualSize;
    }

    public bool IsExist() => !IsDestroyed;
}
