using System.Collections.Concurrent;
using System.Diagnostics;
using Kelthorn.Content;
using Kelthorn.Desktop;
using Kelthorn.Engine;
using Kelthorn.Gallery.Scenes;
using Kelthorn.Look;
using Kelthorn.Texts;
using SkiaSharp;

namespace Kelthorn.Gallery;

internal static class Program
{
    private const string Usage = """
        dotnet run --project tests/Gallery -- list             names of all pictures
        dotnet run --project tests/Gallery -- NAME             shows one in a window, and plays what happens in it
        dotnet run --project tests/Gallery -- NAME FILE.png    saves one, without a window
        dotnet run --project tests/Gallery -- NAME FILE.png 2560x1080   the same in a window of this size
        dotnet run --project tests/Gallery -- NAME FILE.png 2560x1080 Ru   and in this language
        dotnet run --project tests/Gallery -- NAME FOLDER 1280x720,1024x768 Ru   one after the other, as if somebody resized the window
        dotnet run --project tests/Gallery -- all FOLDER       saves every one
        dotnet run --project tests/Gallery -- measure WORLD    what a frame of a battle costs
        dotnet run --project tests/Gallery -- measure opening  what the opening of a chest costs
        dotnet run --project tests/Gallery -- measure chests   what it costs to unroll the fullest chest
        dotnet run --project tests/Gallery -- measure scroll PAGE   what it costs to scroll a page, such as BattlePassScreen
        dotnet run --project tests/Gallery -- frames NAME      the dearest frames of an entry that lives
        dotnet run --project tests/Gallery -- tour [ROUNDS]    what all pages and a duel cost somebody who plays
        """;

    private static int Main(string[] args)
    {
        SKGraphics.Init();
        Letters.Open();
        Rarity.Source = SettingsProvider.GetRarityColorsSettings;
        switch (args)
        {
            case ["list"]:
                foreach (Entry entry in Catalogue.All)
                    Console.WriteLine(entry.Name);
                return 0;
            case ["measure", "opening"]:
                OpeningCosts.Run();
                return 0;
            case ["measure", "chests"]:
                ChestCosts.Run();
                return 0;
            case ["measure", "scroll", var page]:
                ScrollCosts.Run(page);
                return 0;
            case ["measure", ..]:
                Measure.Run(args.ElementAtOrDefault(1) ?? "Castle");
                return 0;
            case ["frames", var living] when Find(living) is { Lives: true } entry:
                FrameCosts.Run(entry);
                return 0;
            case ["tour", ..]:
                Tour.Run(int.Parse(args.ElementAtOrDefault(1) ?? "2"));
                return 0;
            case ["all", var folder]:
                return SaveAll(folder);
            case [var name, var file]:
                return Find(name) is { } one ? Save(one, file) : Unknown(name);
            case [_, _, _, var language]:
                MenuScenes.Language = Enum.Parse<LangType>(language, ignoreCase: true);
                return Main(args[..3]);
            case [var name, var folder, var sizes] when sizes.Contains(','):
                return Find(name) is { Lives: true } resized ? SaveSizes(resized, folder, sizes.Split(',')) : Unknown(name);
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
        string folder = Directory.CreateTempSubdirectory("kelthorn-gallery-").FullName;
        string servers = Path.Combine(Host.DefaultFolder, "client.json");
        if (entry.AsksServers && File.Exists(servers)) File.Copy(servers, Path.Combine(folder, "client.json"));
        try { new Host(new Exhibition(entry)) { Title = entry.Name, DataFolder = folder, Opening = (stage, show) => entry.PlayInWindow(new WindowStage(stage, show)) }.Run(); }
        finally { Directory.Delete(folder, recursive: true); }
        return 0;
    }

    /// <summary>What lives gets a process of its own: the game keeps much for as long as it runs, and would open the next page where the last one has left it.</summary>
    private static int SaveAll(string folder)
    {
        var clock = Stopwatch.StartNew();
        Directory.CreateDirectory(folder);
        string FileOf(Entry entry) => Path.Combine(folder, entry.Name + ".png");
        Parallel.ForEach(Catalogue.All.Where(static entry => !entry.Lives), entry => Save(entry, FileOf(entry)));
        var failed = new ConcurrentBag<string>();
        var half = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
        Parallel.ForEach(Catalogue.All.Where(static entry => entry.Lives), half, entry =>
        {
            if (!RunAlone(entry.Name, FileOf(entry))) failed.Add(entry.Name);
        });
        Console.WriteLine($"{Catalogue.All.Count - failed.Count} pictures in {clock.Elapsed.TotalSeconds:F1} s");
        return failed.IsEmpty ? 0 : Fail("Failed: " + string.Join(", ", failed.Order()));
    }

    private static bool RunAlone(params string[] args)
    {
        string program = Environment.ProcessPath!;
        bool isHost = Path.GetFileNameWithoutExtension(program) == "dotnet";
        using var process = Process.Start(program, isHost ? [typeof(Program).Assembly.Location, .. args] : args);
        process.WaitForExit();
        return process.ExitCode == 0;
    }

    private static int Save(Entry entry, string file, int width = 1920, int height = 1080)
    {
        using SKImage picture = entry.TakePicture(width, height);
        return Save(picture, file);
    }

    private static int Save(SKImage picture, string file)
    {
        using SKData png = picture.Encode(SKEncodedImageFormat.Png, 100);
        using FileStream stream = File.Create(file);
        png.SaveTo(stream);
        return 0;
    }

    private static int SaveSizes(Entry entry, string folder, string[] sizes)
    {
        Directory.CreateDirectory(folder);
        string language = MenuScenes.Language is { } asked ? $"-{asked}" : "";
        foreach (var (size, picture) in sizes.Zip(entry.TakePictures([.. sizes.Select(static size => size.Split('x')).Select(static size => (int.Parse(size[0]), int.Parse(size[1])))])))
            using (picture)
                Save(picture, Path.Combine(folder, $"{entry.Name}{language}-{size}.png"));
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
