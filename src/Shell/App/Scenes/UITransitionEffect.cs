using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// The screen that covers every change of scene, and with <see cref="PlayTransition"/> changes within one. It has two styles: the splash, a page to look at
/// meanwhile, and the curtain. Both close round the lamp and open again. It covers the screen from the very start, and outlives scenes.
/// A new request takes over from a running one: the action of that one is never called.
/// </summary>
public sealed class UITransitionEffect : SingleUIScript<UITransitionEffect>
{
    private const float TransitionTime = 0.35f;
    private const float SignHideTime = 0.5f;

    /// <summary>Real seconds in which a page gets ready to be seen.</summary>
    private const float MaxWaitSeconds = 1;

    private const int DefaultOrder = 50, TopOrder = 100;

    private static readonly PaperWorld[] worlds = [PaperWorld.Camp, .. PaperWorld.Arenas];

    private readonly TransitionParts parts = new();
    private bool useSplash = true, withLoading = true, showBottomPanel;

    /// <summary>Raised by <see cref="PlayTransition"/> before it covers.</summary>
    public static event Action? TransitionStarted;

    /// <summary>A cover or an uncover has ended.</summary>
    public static event Action? TransitionFinished;

    /// <summary>The screen is covered or is being covered.</summary>
    public bool IsShown { get; private set; } = true;

    /// <summary>Something is being covered or uncovered.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>It stands still for something that lies above it.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>In whose tones it covers.</summary>
    public PaperWorld World => parts.World;

    /// <summary>The page that the splash shows.</summary>
    internal Transform Splash => parts.Splash.Page;

    /// <summary>Builds it; the application does so once.</summary>
    public static UITransitionEffect Create()
    {
        var canvas = Canvas.Create("Transition", order: DefaultOrder);
        canvas.Object.Keep();
        return canvas.Object.Add<UITransitionEffect>();
    }

    /// <summary>Covers with the curtain, calls the action while nothing can be seen, and uncovers.</summary>
    public void PlayTransition(Action? onCovered)
    {
        (withLoading, useSplash, IsShown) = (false, false, true);
        TransitionStarted.Raise();
        Play(Transition(isPingPong: true, onCovered));
    }

    public void Show(Action? onShown, bool withLoading)
    {
        if (IsShown) return;
        PickSplashImage();
        Cover(withLoading, splash: false, onShown);
    }

    public void Show(bool withLoading) => Cover(withLoading, splash: false);

    public void ShowSplash(bool withLoading) => Cover(withLoading, splash: true);

    /// <summary>Uncovers in the style in which the screen was covered.</summary>
    public void Hide(Action? onHidden = null)
    {
        if (!IsShown) return;
        IsShown = false;
        Play(Transition(isPingPong: false, onHidden));
    }

    /// <summary>The line below the next splash; while the screen is covered it stays as it is.</summary>
    public void SetCaption(string text)
    {
        if (!IsShown) parts.Caption.Text = text;
    }

    /// <summary>The next splash is the loading page in the light of any world.</summary>
    public void PickSplashImage() => parts.ShowPicture(worlds[Rnd.Random(0, worlds.Length)]);

    /// <summary>The next splash is the loading page in the light of this world. Other threads begin to paint it.</summary>
    public void SetSplashWorld(PaperWorld world)
    {
        parts.ShowPicture(world);
        parts.PreparePicture();
    }

    /// <summary>Whether it also covers popups.</summary>
    public void SetOnTop(bool onTop) =>
        (parts.Canvas.SortingLayer, parts.Canvas.SortingOrder) = onTop ? (SortingLayer.Front, TopOrder) : (SortingLayer.Default, DefaultOrder);

    public void SetInputBlocked(bool blocked) => parts.Blocker.SetActive(blocked);

    /// <summary>Tells the player that something takes a while, without covering the screen.</summary>
    /// <param name="blockInput">Whether nothing can be pressed meanwhile.</param>
    /// <param name="text">Stands beside the sign.</param>
    /// <param name="obscure">Whether the screen becomes darker.</param>
    /// <param name="above">Where buttons stand in the lower corners.</param>
    public void ShowLoading(bool blockInput, string text, bool obscure, bool above = false)
    {
        SetInputBlocked(blockInput);
        parts.Sign.ShowOrHide(true);
        parts.LoadingText.Text = text;
        parts.LoadingText.Object.SetActive(true);
        parts.PlaceSign(above);
        if (obscure) parts.Obscuration.SetActive(true);
    }

    public void HideLoading()
    {
        SetInputBlocked(false);
        parts.LoadingText.Object.SetActive(false);
        parts.Sign.ShowOrHide(false);
        parts.Obscuration.SetActive(false);
    }

    /// <summary>Makes what is on the screen at the end of this frame the next splash.</summary>
    public IEnumerator CaptureScreen()
    {
        yield return Wait.EndOfFrame;
        parts.ShowPicture(Stage.Renderer.Snapshot());
    }

    public int SiblingIndex() => Transform.SiblingIndex;

    protected override void Construct()
    {
        parts.Build(Object.Rect);
        PickSplashImage();
        parts.World = parts.SplashWorld;
        if (Stage.Renderer.IsLive) parts.PreparePicture();       // the first frame waits for it
        parts.Sign.ShowOrHide(true);
        parts.Caption.Text = Localization.Get("lbl_loading");
        ShowHint();
    }

    protected override void Dispose() => parts.Dispose();

    private void Cover(bool loading, bool splash, Action? onShown = null)
    {
        if (IsShown) return;
        (withLoading, useSplash, IsShown) = (loading, splash, true);
        Play(Transition(isPingPong: false, onShown));
    }

    private void Play(IEnumerator transition)
    {
        StopAllRoutines();
        IsWaiting = false;
        StartRoutine(transition);
    }

    private IEnumerator Transition(bool isPingPong, Action? action)
    {
        IsPlaying = true;
        SetInputBlocked(true);
        if (withLoading && !IsShown)
        {
            parts.Sign.ShowOrHide(false);
            yield return Wait.Seconds(SignHideTime);
            if (parts.Hint.Object.ActiveSelf) TransitionParts.Show(parts.Hint, false);
        }
        if (!IsShown) yield return AwaitPage();
        yield return useSplash ? MoveSplash() : MoveCurtain();
        yield return null;
        if (isPingPong) yield return AwaitAdvert();
        if (action is not null) Guarded(action);
        if (withLoading && IsShown)
        {
            parts.LoadingText.Text = "";
            parts.PlaceSign(above: false);
            parts.Sign.ShowOrHide(true);
        }
        if (isPingPong)
        {
            IsShown = false;
            yield return Transition(isPingPong: false, null);
            yield break;
        }
        SetInputBlocked(false);
        IsPlaying = false;
        TransitionFinished.Raise();
    }

    /// <summary>One that comes unasked lies above the cover.</summary>
    private IEnumerator AwaitAdvert()
    {
        if (!MobileAdsManager.Exists) yield break;
        IsWaiting = true;
        yield return MobileAdsManager.Instance.Interstitial.ShowPending();
        IsWaiting = false;
    }

    /// <summary>What comes into view is painted first: it takes less time than it would cost a frame to wait for it.</summary>
    private static IEnumerator AwaitPage()
    {
        double start = Time.UnscaledNow;
        do yield return null;
        while (!Stage.Current.Renderer.IsReady && Time.UnscaledNow < start + MaxWaitSeconds);
    }

    private IEnumerator MoveSplash()
    {
        parts.Splash.Object.SetActive(true);
        if (IsShown) parts.World = parts.SplashWorld;
        if (showBottomPanel) parts.BottomPanel.SetActive(true);
        if (IsShown && parts.IsCaptured)
        {
            parts.Splash.Opening = 0;                       // a rim that closes over the same picture would be all that is seen of it
            TransitionParts.Show(parts.Caption, true);
        }
        else yield return Move(opening => parts.Splash.Opening = opening);
        showBottomPanel = true;
        EndMove(parts.Splash.Object, parts.Curtain.Object);
        if (!IsShown) parts.ForgetScreen();
    }

    private IEnumerator MoveCurtain()
    {
        parts.Curtain.Object.SetActive(true);
        if (IsShown) parts.World = PaperWorld.Camp;
        yield return Move(opening => parts.Curtain.Opening = opening);
        yield return null;
        EndMove(parts.Curtain.Object, parts.Splash.Object);
    }

    /// <summary>Slow near the lamp, where it is seen, and fast at the edges.</summary>
    private IEnumerator Move(Action<float> open)
    {
        float start = Time.Now;
        for (float part = 0; part < 1; part = (Time.Now - start) / TransitionTime)
        {
            float opening = IsShown ? 1 - part : part;
            open(opening * opening);
            yield return null;
        }
        open(IsShown ? 0 : 1);
    }

    /// <summary>What a transition of the other style has left half-way lies behind the cover now, and goes.</summary>
    private void EndMove(SceneObject cover, SceneObject other)
    {
        if (!IsShown) cover.SetActive(false);
        else other.SetActive(false);
        if (IsShown && withLoading) ShowHint();
    }

    private void ShowHint()
    {
        parts.Hint.Text = LoadingHintPicker.NextHint();
        TransitionParts.Show(parts.Hint, true);
    }
}
