using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Desktop;

/// <summary>
/// Smoke test for a new player's first start. Saves a screenshot of the first page (a battle) and reports the start-up time and the number
/// of errors.
/// </summary>
[SuppressMessage("ApiDesign", "RS0030", Justification = "Measures real time and writes to the console")]
internal sealed class StartupSmokeTest(IApplication application, string pictureFile)
{
    private static readonly TimeSpan timeout = TimeSpan.FromMinutes(5);

    /// <summary>Time between the start of the process and the start of <see cref="clock"/>.</summary>
    private readonly TimeSpan timeBeforeClock = DateTime.UtcNow - Process.GetCurrentProcess().StartTime.ToUniversalTime();
    private readonly Stopwatch clock = Stopwatch.StartNew();

    /// <summary>Time from the start of the process to the first frame, or null if there was no frame yet.</summary>
    private TimeSpan? firstFrameTime;

    /// <summary>Time from the start of the process until the first page appeared, or null if it hasn't appeared yet.</summary>
    private TimeSpan? firstPageTime;

    /// <summary>
    /// Records the start-up times and saves a screenshot at the end of the test. Call this with every frame. Returns true once the first
    /// page has appeared or the test has timed out.
    /// </summary>
    public bool CheckFrame(SKSurface surface)
    {
        if (firstPageTime is not null) return true;

        var now = timeBeforeClock + clock.Elapsed;
        firstFrameTime ??= now;

        if (application.IsFirstPageShown) firstPageTime = now;
        else if (now < timeout) return false;

        Save(surface);
        return true;
    }

    /// <summary>Prints the results and returns the program's exit code: 0 if the first page appeared without errors, otherwise 1.</summary>
    public int Report(int errorCount)
    {
        Console.WriteLine($"first frame {Milliseconds(firstFrameTime)} ms, first page {Milliseconds(firstPageTime)} ms, errors {errorCount}");
        return firstPageTime is not null && errorCount == 0 ? 0 : 1;
    }

    private static string Milliseconds(TimeSpan? time) => time is { } passed ? $"{passed.TotalMilliseconds:F0}" : "no";

    private void Save(SKSurface surface)
    {
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(pictureFile);
        data.SaveTo(file);
    }
}
