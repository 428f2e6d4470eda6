using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// Shows a blurred picture of the page behind popups. The picture lies directly behind the newest popup and hides all others. It is taken
/// when the first popup opens, and again after the window has been resized. Popups request it through a <see cref="UIBlurBackClone"/>.
/// </summary>
public sealed class UIBlurBack : SingleUIScript<UIBlurBack>
{
    private const float FadeSeconds = 0.15f;

    /// <summary>Delay between closing the last popup and discarding the picture, in seconds.</summary>
    private const float ClearSeconds = 0.5f;

    /// <summary>Maximum age at which the picture can be reused, in seconds.</summary>
    private const float PauseBetweenTakes = 1;

    /// <summary>Delay between resizing the window and taking a new picture, in seconds.</summary>
    private const float SettleSeconds = 0.2f;

    /// <summary>Popups that currently need the picture, oldest first.</summary>
    private readonly List<UIBlurBackClone> pages = [];

    private Painting? picture;
    private SKImage? taken;

    /// <summary>The action that currently waits for its time, if any.</summary>
    private Routine? waiting;

    private double lastTake = double.MinValue;
    private bool skipsAnimation;

    /// <summary>
    /// Whether the picture is in use, from the opening of the first popup until half a second after the last one has closed.
    /// </summary>
    public bool IsShown { get; private set; }

    /// <summary>Element that shows the picture. It is created again if it was destroyed together with a popup.</summary>
    private Painting Picture => picture.Alive() ?? (picture = MakePicture());

    /// <summary>Shows the picture behind a popup.</summary>
    public void Attach(UIBlurBackClone page)
    {
        pages.Add(page);
        if (pages.Count == 1) Show();
        RefreshBlur();
        PlaceBehind(page);
    }

    /// <summary>Removes the picture from a popup. If other popups are open, the picture moves behind the newest of them.</summary>
    public void Detach(UIBlurBackClone page)
    {
        if (!pages.Remove(page)) return;
        if (pages.Count == 0) Hide();
        else PlaceBehind(pages[^1]);
    }

    /// <summary>
    /// Takes a new picture of the page, unless the current one is less than a second old, lies behind several popups or is about to be used
    /// by the next popup.
    /// </summary>
    public void RefreshBlur()
    {
        bool isFresh = pages.Count > 1 || Time.UnscaledNow < lastTake + PauseBetweenTakes;
        if (taken is not null && (isFresh || skipsAnimation)) return;

        // During a transition, the new page is only complete in the next frame.
        if (UITransitionEffect.Exists && UITransitionEffect.I.IsPlaying) Wait(0, Take);
        else Take();
    }

    /// <summary>Keeps the picture visible while one popup replaces another. Call this before the first popup closes.</summary>
    public void SkipNextAnimation() => skipsAnimation = true;

    /// <summary>Whether a popup is currently attached.</summary>
    public bool IsBehind(UIBlurBackClone page) => pages.Contains(page);

    /// <summary>Removes the picture immediately. Popups that still need one get a new picture in the next frame.</summary>
    public void ForceHide()
    {
        waiting?.Stop();
        pages.Clear();
        Clear();
        skipsAnimation = false;
    }

    protected override void Construct()
    {
        var screen = Stage.Screen;
        Listen(() => screen.Resized += OnResized, () => screen.Resized -= OnResized);
    }

    protected override void Dispose() => taken?.Dispose();

    private void Show()
    {
        IsShown = true;
        waiting?.Stop();
        if (!skipsAnimation) Picture.FadeTo(1, FadeSeconds, real: true);
        skipsAnimation = false;
    }

    private void Hide()
    {
        if (skipsAnimation)
        {
            Wait(ClearSeconds, GiveUp);
            return;
        }
        Picture.FadeTo(0, FadeSeconds, real: true);
        Wait(ClearSeconds, Clear);
    }

    /// <summary>Hides the picture after all, because the expected popup hasn't opened.</summary>
    private void GiveUp()
    {
        skipsAnimation = false;
        Hide();
    }

    private void Clear()
    {
        IsShown = false;
        if (picture is not { IsDestroyed: false }) return;
        Picture.FadeTo(0, 0);
        Picture.Rect.SetParent(Transform, keepWorld: false);
        ShowPicture(null);
    }

    private void Take()
    {
        lastTake = Time.UnscaledNow;

        // Popups must not appear in the picture.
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
        taken?.Dispose();
        taken = image;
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

    /// <summary>Takes a new picture once the window's size no longer changes. Until then, the old one is stretched.</summary>
    private void OnResized()
    {
        if (pages.Count > 0) Wait(SettleSeconds, Take);
    }

    /// <summary>Runs an action after a delay, in place of the previously delayed action.</summary>
    private void Wait(float seconds, Action then)
    {
        waiting?.Stop();
        waiting = StartRoutine(Run());

        IEnumerator Run()
        {
            yield return Engine.Wait.RealSeconds(seconds);
            then();
        }
    }

    /// <summary>
    /// Creates the element that shows the picture. The image is scaled up only once, because a <see cref="Painting"/> is cached.
    /// </summary>
    private Painting MakePicture() => new SceneObject("Blur", Transform).Add(new Painting { Painter = Enlarge, Overhang = 0, Alpha = 0 });

    private void Enlarge(SKCanvas canvas, Vector2 size, object? _)
    {
        if (taken is null) return;
        canvas.DrawImage(taken, new SKRect(0, 0, size.X, size.Y), new SKSamplingOptions(SKFilterMode.Linear));
    }
}
