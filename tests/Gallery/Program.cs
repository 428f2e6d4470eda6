using System.Diagnostics;
using Kelthorn.Desktop;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Gallery;

internal static class Program
{
    private const string Usage = """
        dotnet run --project tests/Gallery -- list             names of all pictures
        dotnet run --project tests/Gallery -- NAME             shows one in a window
        dotnet run --project tests/Gallery -- NAME FILE.png    saves one, without a window
        dotnet run --project tests/Gallery -- NAME FILE.png 2560x1080   the same in a window of this size
        dotnet run --project tests/Gallery -- all FOLDER       saves every one
        dotnet run --project tests/Gallery -- measure WORLD    what a frame of a battle costs
        dotnet run --project tests/Gallery -- frames NAME      the dearest frames of an entry that lives
        """;

    private static int Main(string[] args)
    {
        SKGraphics.Init();
        Letters.Open();
        switch (args)
        {
            case ["list"]:
                foreach (Entry entry in Catalogue.All)
                    Console.WriteLine(entry.Name);
                return 0;
            case ["measure", ..]:
                Measure.Run(args.ElementAtOrDefault(1) ?? "Castle");
                return 0;
            case ["frames", var living] when Find(living) is { Lives: true } entry:
                FrameCosts.Run(entry);
                return 0;
            case ["all", var folder]:
                SaveAll(folder);
                return 0;
            case [var name, var file]:
                return Find(name) is { } one ? Save(one, file) : Unknown(name);
            case [var name, var file, var size] when size.Split('x') is [var width, var height]:
                return Find(name) is { } sized ? Save(sized, file, int.Parse(width), int.Parse(height)) : Unknown(name);
            case [var name]:
                return Find(name) is { } shown ? Show(shown) : Unknown(name);
            default:
                return Fail(Usage);
        }
    }

    private static Entry? Find(string name) => Catalogue.All.FirstOrDefault(entry => entry.Name == name);

    private static int Show(Entry entry)
    {
        Log.Received += static (text, stack, level) => Console.Error.WriteLine($"{level}: {text}{Environment.NewLine}{stack}");
        new Host(new Exhibition(entry)) { Title = entry.Name }.Run();
        return 0;
    }

    private static void SaveAll(string folder)
    {
        var clock = Stopwatch.StartNew();
        Directory.CreateDirectory(folder);
        void SaveOne(Entry entry) => Save(entry, Path.Combine(folder, entry.Name + ".png"));
        Parallel.ForEach(Catalogue.All.Where(entry => !entry.Lives), SaveOne);
        foreach (Entry entry in Catalogue.All.Where(entry => entry.Lives))
            SaveOne(entry);
        Console.WriteLine($"{Catalogue.All.Count} pictures in {clock.Elapsed.TotalSeconds:F1} s");
    }

    private static int Save(Entry entry, string file, int width = 1920, int height = 1080)
    {
        using SKImage picture = entry.TakePicture(width, height);
        using SKData png = picture.Encode(SKEncodedImageFormat.Png, 100);
        using FileStream stream = File.Create(file);
        png.SaveTo(stream);
        return 0;
    }

    private static int Unknown(string name)
    {
        var names = Catalogue.All.Select(entry => entry.Name);
        string near = string.Join(", ", names.Where(other => other.Contains(name, StringComparison.OrdinalIgnoreCase)));
        return Fail($"There is no picture called \"{name}\". " + (near == "" ? "\"list\" names them all." : "Similar: " + near));
    }

    private static int Fail(string message)
    {
        Console.Error.WriteLine(message);
        return 2;
    }
}
