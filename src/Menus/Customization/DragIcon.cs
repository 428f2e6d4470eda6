using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>What the player carries. It tilts as it moves, and becomes small over a place that it fits into, which could not be seen otherwise.</summary>
internal abstract class DragIcon : UIScript
{
    private const float Scale = 1.12f, SmallScale = 0.6f, ScaleSeconds = 0.15f, MaxTilt = 13, TiltSpeed = 900, TiltSeconds = 0.08f, HideSeconds = 0.15f;

    /// <summary>A drag leaves a list that moves up and down if it isn't much steeper than this.</summary>
    private const float Steepest = 1.5f;

    private readonly RectTransform page;
    private readonly CanvasGroup group;
    private float lastPlace;
    private bool isSmall;

    /// <param name="icon">Stands on the page, unseen.</param>
    protected DragIcon(RectTransform page, SceneObject icon)
    {
        this.page = page;
        group = icon.Add(new CanvasGroup { BlocksPointer = false });
        icon.SetActive(false);
    }

    /// <summary>Whether a drag takes the thing out of its list; else it moves the list.</summary>
    public static bool GoesAside(PointerEvent pointer)
    {
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        return pointer.Button == 0 && way.Y <= way.X * Steepest;
    }

    public void MoveTo(Vector2 pixels, bool isOverPlace)
    {
        Object.Rect.AnchoredPosition = Canvas.ToLocal(page, pixels);
        if (isOverPlace == isSmall) return;
        isSmall = isOverPlace;
        Object.Rect.ScaleTo(new(new Vector2(isSmall ? SmallScale : Scale), 1), ScaleSeconds);
    }

    public void Hide(bool atOnce) => group.FadeTo(0, atOnce ? 0 : HideSeconds, onEnd: () => Object.SetActive(false));

    protected void Appear(Vector2 pixels)
    {
        group.FadeTo(1, 0);
        Object.Rect.LocalAngle = 0;
        Object.Rect.ScaleTo(new(Scale, Scale, 1), 0);
        isSmall = false;
        MoveTo(pixels, isOverPlace: false);
        lastPlace = Object.Rect.AnchoredPosition.X;
        Object.SetActive(true);
    }

    protected override void OnFrame()
    {
        float place = Object.Rect.AnchoredPosition.X, time = Time.UnscaledDelta;
        if (time <= 0) return;
        float goal = MaxTilt * Math.Clamp((lastPlace - place) / time / TiltSpeed, -1, 1);
        lastPlace = place;
        Object.Rect.LocalAngle += (goal - Object.Rect.LocalAngle) * Math.Min(1, time / TiltSeconds);
    }
}
