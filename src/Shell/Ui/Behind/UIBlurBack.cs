using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// The blurred page behind popups. It lies right behind the newest one that wants it, so that a single popup is seen at a time; those register by their
/// <see cref="UIBlurBackClone"/>. The picture is taken once, when the first of them opens, and again when the window has got another size.
/// </summary>
public sealed class UIBlurBack : SingleUIScript<UIBlurBack>
{
    /// <summary>Real seconds.</summary>
    private const float FadeSeconds = 0.15f, ClearSeconds = 0.5f, PauseBetweenTakes = 1, SettleSeconds = 0.2f;

    private readonly List<UIBlurBackClone> pages = [];
    private Painting? picture;
    private SKImage? taken;
    private Routine? waiting;
    private double lastTake = double.MinValue;
    private bool skipsAnimation;

    /// <summary>From the first popup until half a second after the last.</summary>
    public bool IsShown { get; private set; }

    private Painting Picture => picture.Alive() ?? (picture = MakePicture());

    /// <summary>Lies behind this page from now on.</summary>
    public void Attach(UIBlurBackClone page)
    {
        pages.Add(page);
        if (pages.Count == 1) Show();
        RefreshBlur();
        PlaceBehind(page);
    }

    public void Detach(UIBlurBackClone page)
    {
        if (!pages.Remove(page)) return;
        if (pages.Count == 0) Hide();
        else PlaceBehind(pages[^1]);
    }

    /// <summary>Takes a new picture if there is none yet, or if no popup lies over the old one and it has aged.</summary>
    public void RefreshBlur()
    {
        bool isFresh = pages.Count > 1 || Time.UnscaledNow < lastTake + PauseBetweenTakes;
        if (taken is not null && (isFresh || skipsAnimation)) return;
        // What changes under cover stands as it should in the next frame.
        if (UITransitionEffect.Exists && UITransitionEffect.I.IsPlaying) Wait(0, Take);
        else Take();
    }

    /// <summary>The popup that is about to close gives way to another one: the picture stays between them.</summary>
    public void SkipNextAnimation() => skipsAnimation = true;

    public bool IsBehind(UIBlurBackClone page) => pages.Contains(page);

    /// <summary>Gone at once. Who still wants it gets a new picture in the next frame.</summary>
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

    /// <summary>The popup that was announced hasn't come.</summary>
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
        // Popups that lie over the page must not be seen in it.
        var hidden = pages.Select(page => page.Object.GetOrAdd<CanvasGroup>()).Select(group => (Group: group, group.Alpha)).ToArray();
        float alpha = Picture.Alpha;
        Picture.Alpha = 0;
        foreach (var (group, _) in hidden) group.Alpha = 0;
        ShowPicture(UIBlurTake.TakeBlur(UIManager.I.World));
        foreach (var (group, former) in hidden) group.Alpha = former;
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

    /// <summary>Until the size is settled, the old picture is stretched.</summary>
    private void OnResized()
    {
        if (pages.Count > 0) Wait(SettleSeconds, Take);
    }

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

    /// <summary>Enlarged once, and then only copied in every frame.</summary>
    private Painting MakePicture() => new SceneObject("Blur", Transform).Add(new Painting { Painter = Enlarge, Overhang = 0, Alpha = 0 });

    private void Enlarge(SKCanvas canvas, Vector2 size, object? _)
    {
        if (taken is not null) canvas.DrawImage(taken, new SKRect(0, 0, size.X, size.Y), new SKSamplingOptions(SKFilterMode.Linear));
    }
}
