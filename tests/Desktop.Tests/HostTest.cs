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
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        string folder = Directory.CreateTempSubdirectory("kelthorn-host-").FullName;

        int frames = 0;
        var game = new Game();
        new Host(game) { DataFolder = folder, InspectFrame = _ => OnFrame(++frames) }.Run();
        Directory.Delete(folder, recursive: true);
        Assert.That(game.FocusChanges.TakeLast(2), Is.EqualTo(new[] { false, true }));

        static unsafe bool OnFrame(int frame)
        {
            var type = frame == 1 ? SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST : SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED;
            var focusEvent = new SDL_Event { window = { type = type } };
            if (frame < 3) SDL_PushEvent(&focusEvent);
            return frame == 4;
        }
    }

    private sealed class Game : IApplication
    {
        public List<bool> FocusChanges { get; } = [];

        public bool IsFirstPageShown => true;

        public void Start() => new SceneObject("Ear").Add(new FocusRecorder(FocusChanges));

        public Task Save() => Task.CompletedTask;

        public void Mix(Span<float> samples) => samples.Clear();
    }

    private sealed class FocusRecorder(List<bool> focusChanges) : Component
    {
        protected override void OnFocusChanged(bool hasFocus) => focusChanges.Add(hasFocus);
    }
}
