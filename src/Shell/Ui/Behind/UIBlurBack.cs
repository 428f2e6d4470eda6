using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// Shows a blurred image of the page behind popups. The image lies directly behind the newest popup and hides all others. It is captured
/// when the first popup opens, and again after the window has been resized. Popups request it through a <see cref="UIBlurBackClone"/>.
/// </summary>
public sealed class UIBlurBack : SingleUIScript<UIBlurBack>
{
    private const float FadeSeconds = 0.15f;

    /// <summary>How long to keep the image after all popups have closed, in seconds.</summary>
    private const float ClearDelay = 0.5f;

    /// <summary>Maximum age at which the image can be reused, in seconds.</summary>
    private const float MaxPictureAge = 1;

    /// <summary>Delay between resizing the window and capturing a new image, in seconds.</summary>
    private const float ResizeDelay = 0.2f;

    /// <summary>Popups that currently need the image, oldest first.</summary>
    private readonly List<UIBlurBackClone> pages = [];

    private Painting? picture;
    private SKImage? blurredImage;

    /// <summary>The most recently scheduled action, which may already have run.</summary>
    private Routine? delayedAction;

    private double lastPictureTime = double.MinValue;
    private bool skipsAnimation;

    /// <summary>
    /// Whether the image is in use. True from when the first popup opens until half a second after all popups have closed.
    /// </summary>
    public bool IsShown { get; private set; }

    /// <summary>Element that shows the image. It is created again if it was destroyed together with a popup.</summary>
    private Painting Picture => picture.Alive() ?? (picture = CreatePicture());

    /// <summary>Shows the blurred image behind a popup.</summary>
    public void Attach(UIBlurBackClone page)
    {
        pages.Add(page);
        if (pages.Count == 1) Show();
        if (Picture.Alpha == 0) RefreshBlur();              // otherwise, a popup that is still closing would appear in the new image
        PlaceBehind(page);
    }

    /// <summary>
    /// Removes the blurred image from behind a popup. If other popups are open, the image moves behind the newest of them.
    /// </summary>
    public void Detach(UIBlurBackClone page)
    {
        if (!pages.Remove(page)) return;
        if (pages.Count == 0) Hide();
        else PlaceBehind(pages[^1]);
    }

    /// <summary>
    /// Captures a new image of the page, unless the current one is less than a second old, is in use by several popups or is about to be
    /// used by the next popup.
    /// </summary>
    public void RefreshBlur()
    {
        bool isFresh = pages.Count > 1 || Time.UnscaledNow < lastPictureTime + MaxPictureAge;
        if (blurredImage is not null && (isFresh || skipsAnimation)) return;

        // During a transition, the new page isn't complete until the next frame.
        if (UITransitionEffect.Exists && UITransitionEffect.I.IsPlaying) Schedule(0, TakePicture);
        else TakePicture();
    }

    /// <summary>Keeps the blurred image visible while one popup replaces another. Call this before the first popup closes.</summary>
    public void SkipNextAnimation() => skipsAnimation = true;

    /// <summary>Returns whether the blurred image is in use by the given popup.</summary>
    public bool IsAttached(UIBlurBackClone page) => pages.Contains(page);

    /// <summary>Removes the blurred image immediately. Popups that still need one get a new image in the next frame.</summary>
    public void ForceHide()
    {
        delayedAction?.Stop();
        pages.Clear();
        Clear();
        skipsAnimation = false;
    }

    protected override void Construct()
    {
        var screen = Stage.Screen;
        Listen(() => screen.Resized += OnResized, () => screen.Resized -= OnResized);
    }

    protected override void Dispose() => blurredImage?.Dispose();

    private void Show()
    {
        IsShown = true;
        delayedAction?.Stop();
        if (!skipsAnimation) Picture.FadeTo(1, FadeSeconds, useRealTime: true);
        skipsAnimation = false;
    }

    /// <summary>
    /// Hides the image, unless another popup needs it in the next frame. Waits longer for that popup after <see cref="SkipNextAnimation"/>.
    /// </summary>
    private void Hide() => Schedule(skipsAnimation ? ClearDelay : 0, FadeOut);

    private void FadeOut()
    {
        skipsAnimation = false;
        Picture.FadeTo(0, FadeSeconds, useRealTime: true);
        Schedule(ClearDelay, Clear);
    }

    private void Clear()
    {
        IsShown = false;
        if (picture is not { IsDestroyed: false }) return;
        Picture.FadeTo(0, 0);
        Picture.Rect.SetParent(Transform, keepWorld: false);
        ShowPicture(null);
    }

    private void TakePicture()
    {
        lastPictureTime = Time.UnscaledNow;

        // Popups must not appear in the image.
        var hidden = pages.Select(page => page.Object.GetOrAdd<CanvasGroup>()).Select(group => (Group: group, group.Alpha)).ToArray();
        float alpha = Picture.Alpha;
        Picture.Alpha = 0;
        foreach (var (group, _) in hidden) group.Alpha = 0;

        ShowPicture(UIBlurTake.TakeBlur(UIManager.I.World));

        foreach (var (group, formerAlpha) in hidden) group.Alpha = formerAlpha;
        Picture.Alpha = alpha;
    }

    private void ShowPicture(SKImage? image)
    {
        blurredImage?.Dispose();
        blurredImage = image;
        Picture.Redraw();
    }

    private void PlaceBehind(UIBlurBackClone page)
    {
        var own = Picture.Rect;
        own.SetParent(page.Transform.Parent, keepWorld: false);
        own.BringToFront();
        own.SiblingIndex = page.Transform.SiblingIndex;
        own.Stretch();
    }

    /// <summary>Captures a new image once the window size has settled. Until then, the old one is stretched.</summary>
    private void OnResized()
    {
        if (pages.Count > 0) Schedule(ResizeDelay, TakePicture);
    }

    /// <summary>Runs an action after a delay. Cancels the previously scheduled action.</summary>
    private void Schedule(float seconds, Action action)
    {
        delayedAction?.Stop();
        delayedAction = StartRoutine(Run());

        IEnumerator Run()
        {
            yield return Engine.Wait.RealSeconds(seconds);
            action();
        }
    }

    /// <summary>
    /// Creates the element that shows the image. A <see cref="Painting"/> caches the enlarged image instead of scaling it every frame.
    /// </summary>
    private Painting CreatePicture() => new SceneObject("Blur", Transform).Add(new Painting { Painter = DrawBlurredImage, Overhang = 0, Alpha = 0 });

    private void DrawBlurredImage(SKCanvas canvas, Vector2 size, object? _)
    {
        if (blurredImage is null) return;
        canvas.DrawImage(blurredImage, new SKRect(0, 0, size.X, size.Y), new SKSamplingOptions(SKFilterMode.Linear));
    }
}
