using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using SkiaSharp;

namespace Kelthorn.Gallery;

/// <summary>
/// An entry in the screenshot gallery: either a drawing, or a scene that runs on a stage. Its content isn't created until the entry is
/// shown or saved.
/// </summary>
internal sealed class Entry
{
    private readonly Func<SKImage>? draw;
    private readonly Action build;
    private readonly double seconds;
    private readonly Action<HeadlessStage>? play;

    /// <summary>Creates an entry for a drawing.</summary>
    public Entry(string name, Func<SKImage> draw)
    {
        (Name, this.draw) = (name, draw);
        build = () => new SceneObject(name).Add(new StillPicture(draw()));
    }

    /// <summary>Creates an entry for a drawing that uses the colours of the given world.</summary>
    public Entry(string name, PaperWorld world, Action<Paper> draw, float height = Style.H)
        : this(name, () => Paper.Render(world, draw, height: height))
    {
    }

    /// <summary>Creates an entry for a scene.</summary>
    /// <param name="name">Name used to select the entry on the command line.</param>
    /// <param name="build">Creates the scene's objects on the current stage, for example a page or an archer.</param>
    /// <param name="seconds">How long the scene runs before the player's actions, in seconds.</param>
    /// <param name="play">Simulates the player's actions. The screenshot is taken immediately afterwards.</param>
    public Entry(string name, Action build, double seconds = 1, Action<HeadlessStage>? play = null) =>
        (Name, this.build, this.seconds, this.play) = (name, () => BuildOnDefaultDate(build), seconds, play);

    /// <summary>Default date for scenes. No seasonal event is active on this date.</summary>
    public static DateTime DefaultDate { get; } = new(2026, 9, 1);

    /// <summary>Name used to select the entry on the command line, and as the name of its image file.</summary>
    public string Name { get; }

    /// <summary>Whether the entry is a scene rather than a drawing. Scenes need a stage, and only one stage can exist at a time.</summary>
    public bool IsScene => draw is null;

    /// <summary>
    /// Provides the simulated input for each frame that <see cref="FrameCosts"/> measures, given the frame index. If set, measuring starts
    /// after <see cref="Play"/>. If null, it starts with the scene's first frame.
    /// </summary>
    public Func<int, InputEvent[]>? MeasuredInput { get; init; }

    /// <summary>
    /// Whether the scene connects to the servers configured in this computer's client.json when it is shown in a window. All other scenes
    /// run without servers, so they can't change a player's data.
    /// </summary>
    public bool UsesServers { get; init; }

    public void Build() => build();

    /// <summary>Runs the scene, including the player's actions, up to the moment of the screenshot.</summary>
    public void Play(HeadlessStage stage)
    {
        stage.Run(seconds);
        play?.Invoke(stage);
    }

    /// <summary>Runs the scene like <see cref="Play"/>, but in a window. Stops early if the window is closed.</summary>
    public void PlayInWindow(WindowStage stage)
    {
        try { Play(stage); }
        catch (OperationCanceledException) { }
    }

    /// <summary>Renders the entry and returns the image.</summary>
    /// <param name="width">Width of the stage, in pixels. Ignored for drawings.</param>
    /// <param name="height">Height of the stage, in pixels. Ignored for drawings.</param>
    public SKImage TakePicture(int width, int height)
    {
        if (draw is not null) return draw();

        using var stage = new HeadlessStage(width, height);
        build();
        Play(stage);
        return stage.Stage.Renderer.Snapshot();
    }

    /// <summary>
    /// Returns screenshots of a scene at several sizes, as if the player resized the window. The layout gets a moment to adapt after each
    /// change.
    /// </summary>
    /// <param name="sizes">Screenshot sizes, in pixels.</param>
    public IEnumerable<SKImage> TakePictures(IReadOnlyList<(int Width, int Height)> sizes)
    {
        using var stage = new HeadlessStage(sizes[0].Width, sizes[0].Height);
        build();
        Play(stage);
        yield return stage.Stage.Renderer.Snapshot();

        foreach (var (width, height) in sizes.Skip(1))
        {
            stage.Stage.Screen.Resize(width, height);
            stage.Run(0.1);
            yield return stage.Stage.Renderer.Snapshot();
        }
    }

    private static void BuildOnDefaultDate(Action build)
    {
        EnvironmentManager.DateOverride = DefaultDate;
        build();
    }
}
