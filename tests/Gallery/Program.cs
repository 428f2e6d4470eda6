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
        dotnet run --project tests/Gallery -- list             lists the names of all entries
        dotnet run --project tests/Gallery -- NAME             shows an entry in a window
        dotnet run --project tests/Gallery -- NAME FILE.png    saves a picture of an entry, without a window
        dotnet run --project tests/Gallery -- NAME FILE.png 2560x1080   the same in another size
        dotnet run --project tests/Gallery -- NAME FILE.png 2560x1080 Ru   the same in another size and language
        dotnet run --project tests/Gallery -- NAME FOLDER 1280x720,1024x768 Ru   saves several sizes, as if the player resized the window
        dotnet run --project tests/Gallery -- all FOLDER       saves the pictures of all entries
        dotnet run --project tests/Gallery -- measure WORLD    prints the frame times of a battle
        dotnet run --project tests/Gallery -- measure opening  prints the frame times while a chest is opened
        dotnet run --project tests/Gallery -- measure chests   prints the frame times while a row of the chests page expands
        dotnet run --project tests/Gallery -- measure scroll PAGE   prints the frame times while a page scrolls, such as BattlePassScreen
        dotnet run --project tests/Gallery -- frames NAME      prints the slowest frames of an entry
        dotnet run --project tests/Gallery -- tour [ROUNDS]    prints the frame times of all pages and a duel
        """;

    private static int Main(string[] args)
    {
        SKGraphics.Init();
        Letters.RegisterTypefaces();
        Rarity.Source = SettingsProvider.GetRarityColorsSettings;

        switch (args)
        {
            case ["list"]:
                foreach (Entry entry in Catalogue.All)
                    Console.WriteLine(entry.Name);
                return 0;
            case ["measure", "opening"]:
                ChestOpeningCosts.Run();
                return 0;
            case ["measure", "chests"]:
                ChestPageCosts.Run();
                return 0;
            case ["measure", "scroll", var page]:
                ScrollCosts.Run(page);
                return 0;
            case ["measure", ..]:
                BattleCosts.Run(args.ElementAtOrDefault(1) ?? "Castle");
                return 0;
            case ["frames", var name] when Find(name) is { IsScene: true } entry:
                FrameCosts.Run(entry);
                return 0;
            case ["tour", ..]:
                Tour.Run(int.Parse(args.ElementAtOrDefault(1) ?? "2"));
                return 0;
            case ["all", var folder]:
                return SaveAll(folder);
            case [var name, var file]:
                return Find(name) is { } entryToSave ? Save(entryToSave, file) : ReportUnknownName(name);
            case [_, _, _, var language]:
                MenuScenes.Language = Enum.Parse<LangType>(language, ignoreCase: true);
                return Main(args[..3]);
            case [var name, var folder, var sizes] when sizes.Contains(','):
                return Find(name) is { IsScene: true } sceneToSave ? SaveSizes(sceneToSave, folder, sizes.Split(',')) : ReportUnknownName(name);
            case [var name, var file, var size] when size.Split('x') is [var width, var height]:
                return Find(name) is { } sizedEntry ? Save(sizedEntry, file, int.Parse(width), int.Parse(height)) : ReportUnknownName(name);
            case [var name]:
                return Find(name) is { } entryToShow ? ShowInWindow(entryToShow) : ReportUnknownName(name);
            default:
                return Fail(Usage);
        }
    }

    private static Entry? Find(string name) => Catalogue.All.FirstOrDefault(entry => entry.Name == name);

    /// <summary>Shows an entry in a window until the player closes it. The game's data is saved in a temporary folder.</summary>
    private static int ShowInWindow(Entry entry)
    {
        Log.Received += static (text, stack, level) => Console.Error.WriteLine($"{level}: {text}{Environment.NewLine}{stack}");
        string folder = Directory.CreateTempSubdirectory("kelthorn-gallery-").FullName;
        string servers = Path.Combine(Host.DefaultFolder, "client.json");
        if (entry.UsesServers && File.Exists(servers)) File.Copy(servers, Path.Combine(folder, "client.json"));

        try
        {
            new Host(new EntryApplication(entry))
            {
                Title = entry.Name,
                DataFolder = folder,
                OpeningScript = (stage, runFrame) => entry.PlayInWindow(new WindowStage(stage, runFrame)),
            }.Run();
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
        return 0;
    }

    /// <summary>
    /// Saves an image of every entry. Each scene runs in its own process, because the game keeps state that would affect the next scene.
    /// </summary>
    private static int SaveAll(string folder)
    {
        var clock = Stopwatch.StartNew();
        Directory.CreateDirectory(folder);
        string GetPicturePath(Entry entry) => Path.Combine(folder, entry.Name + ".png");

        Parallel.ForEach(Catalogue.All.Where(static entry => !entry.IsScene), entry => Save(entry, GetPicturePath(entry)));

        var failed = new ConcurrentBag<string>();
        var halfOfCores = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
        Parallel.ForEach(Catalogue.All.Where(static entry => entry.IsScene), halfOfCores, entry =>
        {
            if (!RunInOwnProcess(entry.Name, GetPicturePath(entry))) failed.Add(entry.Name);
        });

        Console.WriteLine($"{Catalogue.All.Count - failed.Count} pictures in {clock.Elapsed.TotalSeconds:F1} s");
        return failed.IsEmpty ? 0 : Fail("Failed: " + string.Join(", ", failed.Order()));
    }

    /// <summary>Runs the gallery in a new process with the given arguments and returns whether it succeeded.</summary>
    private static bool RunInOwnProcess(params string[] args)
    {
        string program = Environment.ProcessPath!;
        bool isHost = Path.GetFileNameWithoutExtension(program) == "dotnet"; // started with "dotnet Kelthorn.Gallery.dll"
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

    /// <summary>
    /// Saves screenshots of a scene at several sizes. The file names contain the size and, if one was given, the language.
    /// </summary>
    /// <param name="entry">The scene.</param>
    /// <param name="folder">Folder for the screenshots. Created if it doesn't exist.</param>
    /// <param name="sizes">Sizes in pixels, such as "1280x720".</param>
    private static int SaveSizes(Entry entry, string folder, string[] sizes)
    {
        Directory.CreateDirectory(folder);
        string language = MenuScenes.Language is { } asked ? $"-{asked}" : "";
        var pixelSizes = sizes.Select(static size => size.Split('x')).Select(static size => (int.Parse(size[0]), int.Parse(size[1])));
        foreach (var (size, picture) in sizes.Zip(entry.TakePictures([.. pixelSizes])))
        {
            using (picture)
                Save(picture, Path.Combine(folder, $"{entry.Name}{language}-{size}.png"));
        }
        return 0;
    }

    /// <summary>Prints an error about an unknown entry name, including similar names, and returns the exit code.</summary>
    private static int ReportUnknownName(string name)
    {
        var names = Catalogue.All.Select(entry => entry.Name);
        string similarNames = string.Join(", ", names.Where(other => other.Contains(name, StringComparison.OrdinalIgnoreCase)));
        return Fail($"There is no entry named \"{name}\". " + (similarNames == "" ? "Use \"list\" to see all names." : "Similar names: " + similarNames));
    }

    /// <summary>Prints an error message and returns the exit code.</summary>
    private static int Fail(string message)
    {
        Console.Error.WriteLine(message);
        return 2;
    }
}
