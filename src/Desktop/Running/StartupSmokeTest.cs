using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Desktop;

/// <summary>Lets the program start as for a new player, keeps a picture of his first page, which is a battle, and tells how long it took and whether all went well.</summary>
[SuppressMessage("ApiDesign", "RS0030", Justification = "It measures the start from outside and answers on the console")]
internal sealed class StartupSmokeTest(IApplication application, string picture)
{
    private static readonly TimeSpan patience = TimeSpan.FromMinutes(5);
    private readonly TimeSpan before = DateTime.UtcNow - Process.GetCurrentProcess().StartTime.ToUniversalTime();
    private readonly Stopwatch clock = Stopwatch.StartNew();
    private TimeSpan? firstFrame, firstPage;

    /// <summary>Takes part in each frame; true when there is nothing more to wait for.</summary>
    public bool Watch(SKSurface surface)
    {
        if (firstPage is not null) return true;
        var now = before + clock.Elapsed;
        firstFrame ??= now;
        if (application.IsFirstPageShown) firstPage = now;
        else if (now < patience) return false;
        Save(surface);
        return true;
    }

    /// <summary>The program's result: 0 if the first page came without an error.</summary>
    public int Report(int errors)
    {
        Console.WriteLine($"first frame {Milliseconds(firstFrame)} ms, first page {Milliseconds(firstPage)} ms, errors {errors}");
        return firstPage is not null && errors == 0 ? 0 : 1;
    }

    private static string Milliseconds(TimeSpan? time) => time is { } passed ? $"{passed.TotalMilliseconds:F0}" : "no";

    private void Save(SKSurface surface)
    {
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(picture);
        data.SaveTo(file);
    }
}
