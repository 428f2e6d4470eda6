using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Covers the screen while the scene changes, or while <see cref="PlayTransition"/> changes something within a scene. There are two styles:
/// the splash screen, which shows a loading page or screenshot, and the curtain. Both close and open like an iris near the centre of the
/// screen. The screen is already covered when the game starts. A new transition replaces the current one, whose callback is then never
/// called.
/// </summary>
public sealed class UITransitionEffect : SingleUIScript<UITransitionEffect>
{
    /// <summary>Time it takes to cover or uncover the screen, in seconds of game time.</summary>
    private const float TransitionTime = 0.35f;

    /// <summary>Time between hiding the loading icon and uncovering the screen, in seconds of game time.</summary>
    private const float IconHideTime = 0.5f;

    /// <summary>Maximum time to wait for the new page to be rendered before uncovering the screen, in seconds of real time.</summary>
    private const float MaxWaitSeconds = 1;

    /// <summary>Sorting orders of the transition screen, by default and while it is on top of everything else.</summary>
    private const int DefaultOrder = 50, TopOrder = 100;

    private static readonly PaperWorld[] worlds = [PaperWorld.Camp, .. PaperWorld.Arenas];

    private readonly TransitionParts parts = new();

    /// <summary>Whether to cover the screen with the splash screen instead of the curtain.</summary>
    private bool useSplash = true;

    /// <summary>Whether to show the loading icon and a hint while the screen is covered.</summary>
    private bool withLoading = true;

    /// <summary>Whether the splash screen shows a caption. The first one shows the start-up progress bar instead.</summary>
    private bool showCaption;

    /// <summary>
    /// Whether <see cref="PlayTransition"/> uncovers the screen again. False if another request needs the screen to stay covered.
    /// </summary>
    private bool uncoversAgain;

    /// <summary>Raised by <see cref="PlayTransition"/> before it covers the screen.</summary>
    public static event Action? TransitionStarted;

    /// <summary>
    /// Raised when the screen has been covered or uncovered. <see cref="PlayTransition"/> raises it only once, at the end.
    /// </summary>
    public static event Action? TransitionFinished;

    /// <summary>Whether the screen is covered or being covered.</summary>
    public bool IsShown { get; private set; } = true;

    /// <summary>Whether the screen is being covered or uncovered.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Game world whose colours the transition screen uses.</summary>
    public PaperWorld World => parts.World;

    /// <summary>Parent object for the splash screen's contents.</summary>
    internal Transform Splash => parts.Splash.Page;

    /// <summary>Creates the transition screen. Call this only once, when the application starts.</summary>
    public static UITransitionEffect Create()
    {
        var canvas = Canvas.Create("Transition", order: DefaultOrder);
        canvas.Object.MakePersistent();
        return canvas.Object.Add<UITransitionEffect>();
    }

    /// <summary>Covers the screen with the curtain, calls an action, and uncovers the screen again.</summary>
    public void PlayTransition(Action? onCovered)
    {
        withLoading = false;
        useSplash = false;
        uncoversAgain = true;
        IsShown = true;
        TransitionStarted.Raise();
        Play(Transition(isPingPong: true, onCovered));
    }

    /// <summary>Covers the screen with the curtain, unless it is already covered.</summary>
    /// <param name="onShown">Called when the screen is covered.</param>
    /// <param name="withLoading">Whether to show the loading icon and a hint.</param>
    public void Show(Action? onShown, bool withLoading)
    {
        if (IsShown) return;
        PickSplashImage();
        Cover(withLoading, splash: false, onShown);
    }

    /// <summary>Covers the screen with the curtain, unless it is already covered.</summary>
    /// <param name="withLoading">Whether to show the loading icon and a hint.</param>
    public void Show(bool withLoading) => Cover(withLoading, splash: false);

    /// <summary>Covers the screen with the splash screen, unless it is already covered.</summary>
    /// <param name="withLoading">Whether to show the loading icon and a hint.</param>
    public void ShowSplash(bool withLoading) => Cover(withLoading, splash: true);

    /// <summary>Uncovers the screen in the same style as it was covered.</summary>
    public void Hide(Action? onHidden = null)
    {
        if (!IsShown) return;
        IsShown = false;
        Play(Transition(isPingPong: false, onHidden));
    }

    /// <summary>Sets the caption of the next splash screen. Does nothing while the screen is covered.</summary>
    public void SetCaption(string text)
    {
        if (!IsShown) parts.Caption.Text = text;
    }

    /// <summary>Uses the loading page as the next splash screen, in the colours of a random game world.</summary>
    public void PickSplashImage() => parts.SetSplash(worlds[Rnd.Random(0, worlds.Length)]);

    /// <summary>
    /// Uses the loading page as the next splash screen, in the colours of the given world, and starts rendering it in the background.
    /// </summary>
    public void SetSplashWorld(PaperWorld world)
    {
        parts.SetSplash(world);
        parts.PrepareLoadingPage();
    }

    /// <summary>Sets whether the transition screen appears above popups.</summary>
    public void SetOnTop(bool onTop) =>
        (parts.Canvas.SortingLayer, parts.Canvas.SortingOrder) = onTop ? (SortingLayer.Front, TopOrder) : (SortingLayer.Default, DefaultOrder);

    public void SetInputBlocked(bool blocked) => parts.InputBlocker.SetActive(blocked);

    /// <summary>Whether the transition screen currently blocks input to an element. It never blocks elements in front of itself.</summary>
    public bool BlocksInputTo(SceneObject element) =>
        parts.InputBlocker.ActiveSelf && Canvas.DrawingOrder.Compare(parts.InputBlocker.Transform, element.Transform) > 0;

    /// <summary>Shows the loading icon without covering the screen.</summary>
    /// <param name="blockInput">Whether to ignore all input until <see cref="HideLoading"/> is called.</param>
    /// <param name="text">Text beside the icon.</param>
    /// <param name="obscure">Whether to darken the screen.</param>
    /// <param name="atTop">Whether to show the icon at the top. Use this if there are buttons in the bottom corners.</param>
    public void ShowLoading(bool blockInput, string text, bool obscure, bool atTop = false)
    {
        SetInputBlocked(blockInput);
        parts.Icon.ShowOrHide(true);
        parts.LoadingText.Text = text;
        parts.LoadingText.Object.SetActive(true);
        parts.PlaceIcon(atTop);
        if (obscure) parts.DimOverlay.SetActive(true);
    }

    public void HideLoading()
    {
        SetInputBlocked(false);
        parts.LoadingText.Object.SetActive(false);
        parts.Icon.ShowOrHide(false);
        parts.DimOverlay.SetActive(false);
    }

    /// <summary>Takes a screenshot at the end of the frame and uses it as the next splash screen.</summary>
    public IEnumerator CaptureScreen()
    {
        yield return Wait.EndOfFrame;
        parts.SetSplash(Stage.Renderer.Snapshot());
    }

    public int SiblingIndex() => Transform.SiblingIndex;

    protected override void Construct()
    {
        parts.Build(Object.Rect);
        PickSplashImage();
        parts.World = parts.SplashWorld;
        if (Stage.Renderer.IsLive) parts.PrepareLoadingPage(); // the first frame needs it
        parts.Icon.ShowOrHide(true);
        parts.Caption.Text = Localization.Get("lbl_loading");
        ShowHint();
    }

    protected override void Dispose() => parts.Dispose();

    private void Cover(bool loading, bool splash, Action? onShown = null)
    {
        uncoversAgain = false;
        if (IsShown) return;
        withLoading = loading;
        useSplash = splash;
        IsShown = true;
        Play(Transition(isPingPong: false, onShown));
    }

    private void Play(IEnumerator transition)
    {
        StopAllRoutines();
        StartRoutine(transition);
    }

    /// <summary>Covers or uncovers the screen, depending on <see cref="IsShown"/>.</summary>
    /// <param name="isPingPong">Whether to uncover the screen again after covering it.</param>
    /// <param name="action">
    /// Called when the screen has been covered or uncovered. A ping-pong transition calls it while the screen is covered.
    /// </param>
    private IEnumerator Transition(bool isPingPong, Action? action)
    {
        IsPlaying = true;
        SetInputBlocked(true);

        if (withLoading && !IsShown)
        {
            parts.Icon.ShowOrHide(false);
            yield return Wait.Seconds(IconHideTime);
            if (parts.Hint.Object.ActiveSelf) TransitionParts.FadeText(parts.Hint, false);
        }

        if (!IsShown) yield return WaitForPage();
        yield return useSplash ? AnimateSplash() : AnimateCurtain();
        yield return null;

        if (isPingPong) yield return ShowPendingAdvert();
        if (action is not null) RunGuarded(action);
        if (withLoading && IsShown)
        {
            parts.LoadingText.Text = "";
            parts.PlaceIcon(atTop: false);
            parts.Icon.ShowOrHide(true);
        }

        if (isPingPong && uncoversAgain)
        {
            IsShown = false;
            yield return Transition(isPingPong: false, null);
            yield break;
        }

        SetInputBlocked(IsShown);                           // otherwise, the player could press the invisible page
        IsPlaying = false;
        TransitionFinished.Raise();
    }

    /// <summary>Shows an interstitial advert above the cover if one is pending, and waits until it is closed.</summary>
    private IEnumerator ShowPendingAdvert()
    {
        if (MobileAdsManager.Exists) yield return MobileAdsManager.Instance.Interstitial.ShowPending();
    }

    /// <summary>
    /// Waits until the page behind the transition screen has been rendered. Otherwise, the game could stutter while it uncovers the screen.
    /// </summary>
    private static IEnumerator WaitForPage()
    {
        double start = Time.UnscaledNow;
        do yield return null;
        while (!Stage.Current.Renderer.IsReady && Time.UnscaledNow < start + MaxWaitSeconds);
    }

    private IEnumerator AnimateSplash()
    {
        parts.Splash.Object.SetActive(true);
        if (IsShown) parts.World = parts.SplashWorld;
        if (showCaption) parts.BottomPanel.SetActive(true);

        if (IsShown && parts.ShowsScreenshot)
        {
            // The screenshot looks like the page behind it, so an animation would only show a moving edge.
            parts.Splash.Opening = 0;
            TransitionParts.FadeText(parts.Caption, true);
        }
        else
        {
            yield return AnimateOpening(opening => parts.Splash.Opening = opening);
        }

        showCaption = true;
        HideUnusedCover(parts.Splash.Object, parts.Curtain.Object);
        if (!IsShown) parts.DiscardScreenshot();
    }

    private IEnumerator AnimateCurtain()
    {
        parts.Curtain.Object.SetActive(true);
        if (IsShown) parts.World = PaperWorld.Camp;
        yield return AnimateOpening(opening => parts.Curtain.Opening = opening);
        yield return null;
        HideUnusedCover(parts.Curtain.Object, parts.Splash.Object);
    }

    /// <summary>
    /// Animates the iris opening or closing. Its edge moves slowly near the centre, where it is easy to see, and fast near the edges of the
    /// screen.
    /// </summary>
    /// <param name="setOpening">Called every frame with the current opening, from 0 (closed) to 1 (fully open).</param>
    private IEnumerator AnimateOpening(Action<float> setOpening)
    {
        double start = Stage.Clock.Now;
        for (float progress = 0; progress < 1; progress = (float)(Stage.Clock.Now - start) / TransitionTime)
        {
            float opening = IsShown ? 1 - progress : progress;
            setOpening(opening * opening);
            yield return null;
        }
        setOpening(IsShown ? 0 : 1);
    }

    /// <summary>
    /// Hides a cover once it is fully open. Once it is closed, hides the other cover instead, which an interrupted transition may have left
    /// half open.
    /// </summary>
    private void HideUnusedCover(SceneObject cover, SceneObject other)
    {
        if (!IsShown) cover.SetActive(false);
        else other.SetActive(false);
        if (IsShown && withLoading) ShowHint();
    }

    private void ShowHint()
    {
        parts.Hint.Text = LoadingHintPicker.NextHint();
        TransitionParts.FadeText(parts.Hint, true);
    }
}
