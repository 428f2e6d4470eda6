/*
 * Runs Host with a minimal game and checks that focus changes reach its components and that the
 * full-screen setting is saved. Run gives the host a temporary data folder and a callback that is
 * called for each frame, in which a test acts and decides when the loop ends. Results have to be
 * collected in the callback or in the game, because the folder is deleted when the loop has ended.
 */
using Kelthorn.Engine;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop.Tests;

/// <summary>Runs the real game loop in an invisible window.</summary>
public sealed class HostTest
{
    [Test]
    public void TheGameIsNotifiedOfFocusChanges()
    {
        var game = new Game();
        Run(game, static (frame, _) => OnFrame(frame));
        // Only the last two changes count, since the start of the window may cause others before
        // them.
        Assert.That(game.FocusChanges.TakeLast(2), Is.EqualTo(new[] { false, true }));

        static unsafe bool OnFrame(int frame)
        {
            // Frame 1 sends the loss and frame 2 the return of the focus. Frame 3 sends nothing,
            // which gives the loop time to deliver both before it ends in frame 4.
            var type = frame == 1 ? SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST : SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED;
            var focusEvent = new SDL_Event { window = { type = type } };
            if (frame < 3) SDL_PushEvent(&focusEvent);
            return frame == 4;
        }
    }

    [Test]
    public void FullScreenIsSavedWhileTheGameIsRunning()
    {
        string saved = "";
        Run(new(), (frame, folder) =>
        {
            if (frame == 1) Stage.Current.Platform.IsFullScreen = true;
            string file = Path.Combine(folder, "preferences.json");
            // The file is read while the loop is running, so saving only at the end would not
            // pass. The test gives up after 100 frames, when the text is still empty.
            if (File.Exists(file)) saved = File.ReadAllText(file);
            return saved != "" || frame == 100;
        });
        Assert.That(saved, Does.Contain("\"FullScreen\":1"));
    }

    /// <summary>Runs a game until the callback returns true. The callback receives the frame number, from 1, and the data folder.</summary>
    private static void Run(Game game, Func<int, string, bool> onFrame)
    {
        // SDL's dummy driver needs no display. The hint must be set before the host initialises
        // video.
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        string folder = Directory.CreateTempSubdirectory("kelthorn-host-").FullName;
        int frames = 0;
        new Host(game) { DataFolder = folder, InspectFrame = _ => onFrame(++frames, folder) }.Run();
        Directory.Delete(folder, recursive: true);
    }

    private sealed class Game : IApplication
    {
        public List<bool> FocusChanges { get; } = [];

        public bool IsFirstPageShown => true;

        /// <summary>
        /// The recorder writes to the game's own list, so the test can still read it when the loop
        /// has ended.
        /// </summary>
        public void Start() => new SceneObject("Ear").Add(new FocusRecorder(FocusChanges));

        public Task Save() => Task.CompletedTask;

        /// <summary>
        /// The buffer must be overwritten even for silence, as its previous content is not known.
        /// </summary>
        public void Mix(Span<float> samples) => samples.Clear();
    }

    private sealed class FocusRecorder(List<bool> focusChanges) : Component
    {
        protected override void OnFocusChanged(bool hasFocus) => focusChanges.Add(hasFocus);
    }
}
