using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common.Async;

namespace Kelthorn.Tests;

public class TransitionTest
{
    private StartedGame game = null!;
    private UITransitionEffect cover = null!;
    private int finishedCount;

    [SetUp]
    public void SetUp()
    {
        game = new StartedGame();
        cover = UITransitionEffect.I;
        finishedCount = 0;
        UITransitionEffect.TransitionFinished += OnTransitionFinished;
    }

    [TearDown]
    public void TearDown()
    {
        UITransitionEffect.TransitionFinished -= OnTransitionFinished;
        game.Dispose();
    }

    [Test]
    public void APageChangesWhileItIsCovered()
    {
        var covered = new List<bool>();
        cover.PlayTransition(() => covered.Add(IsBlocked && cover.IsShown));
        game.Stage.Run(2);

        Assert.That(covered, Is.EqualTo([true]));
        Assert.That(finishedCount, Is.EqualTo(1), "raised once, at the end");
        Assert.That(cover.IsShown || cover.IsPlaying || IsBlocked, Is.False);
    }

    [Test]
    public void TheLoadingBarIsOnlyShownAtTheStart()
    {
        const double frameTime = 0.1;
        game.Dispose();
        game = new(start: static application =>
        {
            application.Start();
            while (!application.IsFirstPageShown)
            {
                Stage.Current.Advance(frameTime, []);
                Stage.Current.EndFrame();
            }
        });
        UITransitionEffect.I.ShowSplash(withLoading: true);
        game.Stage.Run(1);
        Assert.That(game.Stage.Stage.Find<LoadingBar>(), Is.Null);
    }

    [Test]
    public void ARunningCoverIgnoresFurtherRequests()
    {
        cover.Show(withLoading: false);
        game.Stage.Run(0.1);
        cover.ShowSplash(withLoading: true);
        cover.Show(withLoading: true);
        game.Stage.Run(1);

        Assert.That(finishedCount, Is.EqualTo(1));
        Assert.That(cover.IsShown && !cover.IsPlaying);
    }

    [Test]
    public void AScreenshotIsReleasedWithTheCoverThatShowsIt()
    {
        bool HasPicture() => cover.Splash.Object.GetAllInChildren<Image>(includeInactive: true).Any(static image => image.Sprite?.Image is not null);
        Tasks.StartAsync(cover.CaptureScreen());
        game.Stage.Run(0.1);
        cover.ShowSplash(withLoading: true);
        game.Stage.Run(1);
        Assert.That(HasPicture());

        cover.Hide();
        game.Stage.Run(1);
        Assert.That(HasPicture(), Is.False, "it takes as much memory as the window");
    }

    [Test]
    public void ANewTransitionCancelsTheActionOfThePreviousOne()
    {
        bool called = false;
        cover.Show(() => called = true, withLoading: false);
        game.Stage.Run(0.1);
        cover.Hide();
        game.Stage.Run(1);

        Assert.That(called, Is.False);
        Assert.That(cover.IsShown || IsBlocked, Is.False);
    }

    [Test]
    public void TheMostRecentlyRequestedSceneIsLoaded()
    {
        var events = new List<string>();
        void Unloading() => events.Add($"unloading, {game.Scene}");
        void Loaded() => events.Add($"loaded, {SceneLoader.CurrentScene}");
        SceneLoader.SceneUnloading += Unloading;
        SceneLoader.SceneLoaded += Loaded;
        Time.Scale = 0;

        SceneLoader.LoadScene(SceneId.Start);
        game.Stage.Run(0.3);
        SceneLoader.LoadSceneWithMapText(SceneId.Round);
        game.Stage.Run(2);
        SceneLoader.SceneUnloading -= Unloading;
        SceneLoader.SceneLoaded -= Loaded;

        Assert.That(game.Scene, Is.EqualTo("Round"));
        Assert.That(events, Is.EqualTo(["unloading, SceneLoader", "loaded, Round"]));
        Assert.That(cover.IsShown, "the new scene removes the cover itself");
    }

    [Test]
    public void TheCoverStaysIfASceneIsRequestedDuringAPageTransition()
    {
        cover.PlayTransition(null);
        game.Stage.Run(0.1);
        SceneLoader.LoadScene(SceneId.Round);
        game.Stage.Run(2);
        Assert.That((game.Scene, cover.IsShown, cover.IsPlaying), Is.EqualTo(("Round", true, false)));
    }

    [Test]
    public void ACoveredPageReceivesNoInput()
    {
        var button = game.Stage.Stage.FindAll<Button>().Single(static button => button.Name == "Shop");
        button.Select();
        SceneLoader.LoadScene(SceneId.Round);
        while (game.Scene == nameof(SceneId.Start))
        {
            game.Stage.Press(KeyCode.Enter);
            game.Stage.Click(button.Rect);
            game.Stage.Press(KeyCode.Escape);
        }
        game.Stage.Run(2);
        Assert.That((game.Scene, cover.IsShown, cover.IsPlaying), Is.EqualTo(("Round", true, false)));
    }

    [Test]
    public void TheCoverStaysWhileThereIsNoScene()
    {
        SceneLoader.UnloadCurrentScene();
        game.Stage.Run(3);
        Assert.That((game.Scene, cover.IsShown), Is.EqualTo(("SceneLoader", true)));

        SceneLoader.ReloadStart();
        game.Stage.Run(3);
        Assert.That((game.Scene, cover.IsShown), Is.EqualTo(("Start", false)));
    }

    [Test]
    public void NoHintRepeatsBeforeAllHaveBeenShown()
    {
        do LoadingHintPicker.NextHint();
        while (ProfileHint() != 0);
        var hints = Enumerable.Range(0, LoadingHintPicker.Count).Select(_ => LoadingHintPicker.NextHint()).ToArray();
        Assert.That(hints, Is.Unique);
        Assert.That(hints, Has.None.StartsWith("lbl_"));
    }

    private static int ProfileHint() => ProfileManager.Profile.HintStack![^1];

    private static bool IsBlocked => EventSystem.Current.FindFirst(new(5, 5))?.Object.Name == "Blocker";

    private void OnTransitionFinished() => finishedCount++;
}
