using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// Icon that follows the pointer while the player drags an item. It tilts as it moves, and shrinks over a matching slot to keep the slot
/// visible.
/// </summary>
internal abstract class DragIcon : UIScript
{
    private const float Scale = 1.12f, SmallScale = 0.6f, ScaleSeconds = 0.15f, HideSeconds = 0.15f;

    /// <summary>Maximum tilt, in degrees.</summary>
    private const float MaxTilt = 13;

    /// <summary>Horizontal speed at which the icon reaches its maximum tilt, in canvas units per second.</summary>
    private const float TiltSpeed = 900;

    /// <summary>Time constant for smoothing the tilt, in seconds. Lower values follow the movement more closely.</summary>
    private const float TiltSeconds = 0.08f;

    /// <summary>
    /// Maximum slope (vertical divided by horizontal distance) at which a drag takes an item out of its list. Steeper drags scroll the
    /// list.
    /// </summary>
    private const float MaxSlope = 1.5f;

    private readonly RectTransform page;
    private readonly CanvasGroup group;
    private float lastX;
    private bool isSmall;

    /// <param name="page">The page on which the icon moves.</param>
    /// <param name="icon">The object that shows the item. It stays hidden until a drag begins.</param>
    protected DragIcon(RectTransform page, SceneObject icon)
    {
        this.page = page;
        group = icon.Add(new CanvasGroup { BlocksPointer = false });
        icon.SetActive(false);
    }

    /// <summary>Whether a drag is horizontal enough to take an item out of its list instead of scrolling the list.</summary>
    public static bool IsSideways(PointerEvent pointer)
    {
        var delta = Vector2.Abs(pointer.Position - pointer.PressPosition);
        return pointer.Button == 0 && delta.Y <= delta.X * MaxSlope;
    }

    /// <summary>Moves the icon to the pointer.</summary>
    /// <param name="pixels">Pointer position, in screen pixels.</param>
    /// <param name="isOverSlot">Whether the icon is over a slot that accepts the item.</param>
    public void MoveTo(Vector2 pixels, bool isOverSlot)
    {
        Object.Rect.AnchoredPosition = Canvas.ToLocal(page, pixels);
        if (isOverSlot == isSmall) return;
        isSmall = isOverSlot;
        Object.Rect.ScaleTo(new(new Vector2(isSmall ? SmallScale : Scale), 1), ScaleSeconds);
    }

    public void Hide(bool atOnce) => group.FadeTo(0, atOnce ? 0 : HideSeconds, onEnd: () => Object.SetActive(false));

    protected void Appear(Vector2 pixels)
    {
        group.FadeTo(1, 0);
        Object.Rect.LocalAngle = 0;
        Object.Rect.ScaleTo(new(Scale, Scale, 1), 0);
        isSmall = false;
        MoveTo(pixels, isOverSlot: false);
        lastX = Object.Rect.AnchoredPosition.X;
        Object.SetActive(true);
    }

    protected override void OnFrame()
    {
        float x = Object.Rect.AnchoredPosition.X;
        float time = Time.UnscaledDelta;
        if (time <= 0) return;
        float targetAngle = MaxTilt * Math.Clamp((lastX - x) / time / TiltSpeed, -1, 1);
        lastX = x;
        Object.Rect.LocalAngle += (targetAngle - Object.Rect.LocalAngle) * Math.Min(1, time / TiltSeconds);
    }
}
