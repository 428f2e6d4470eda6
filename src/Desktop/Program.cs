using System.Diagnostics.CodeAnalysis;
using Kelthorn.App;
using Kelthorn.Developer;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Sound;
using Kelthorn.Texts;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Desktop;

[SuppressMessage("ApiDesign", "RS0030", Justification = "Command-line users expect answers on the console")]
internal static class Program
{
    private static int Main(string[] args)
    {
        NativeHeap.LimitHeaps();
        if (Arguments.Parse(args) is not { } arguments)
        {
            Console.Error.WriteLine(Arguments.Usage);
            return 2;
        }
        return arguments.SmokeTestPicture is { } picture ? RunSmokeTest(arguments, picture) : Play(arguments);
    }

    /// <summary>Runs the game and returns the exit code. Fatal errors are shown in a message box.</summary>
    private static int Play(Arguments arguments)
    {
        try
        {
            using var folder = FolderLock.Open(arguments.DataFolder);
            if (folder is null) return 0; // the game is already running, and its window has been brought to the front

            using var log = new LogOutput(arguments.DataFolder);
            NetworkControlFactory.CreateLink = NetworkControlFactory.CreateRealLink;
            NetworkControlFactory.StartLanHost = LanHost.Start;
            _ = Task.Run(() => SoundBank.Clear(Path.Combine(arguments.DataFolder, "sounds"))); // earlier versions kept sounds there

            string soundFolder = Path.Combine(Host.CacheFolder, "sounds");
            Run(new(CreateApplication(arguments, soundFolder))
            {
                Backend = arguments.Backend,
                DataFolder = arguments.DataFolder,
                FolderLock = folder,
                CreateIcon = DrawIcon,
            });
            return 0;
        }
        catch (Exception error)
        {
            string text = StartTexts.GetMessage(error, new DesktopPlatform { DataFolder = arguments.DataFolder });
            ErrorMessage.Show(Host.DefaultTitle, text);
            Console.Error.WriteLine(text);                  // last, because this fails if the terminal has been closed
            return 1;
        }
    }

    /// <summary>
    /// Runs the smoke test with an empty profile and returns the exit code. Errors only go to the console, because there may be nobody to
    /// close a message box.
    /// </summary>
    private static int RunSmokeTest(Arguments arguments, string picture)
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-check-").FullName;
        try
        {
            using var log = new LogOutput(folder);
            var application = CreateApplication(arguments);
            var check = new StartupSmokeTest(application, picture);

            Run(new(application) { Backend = arguments.Backend, DataFolder = folder, InspectFrame = check.CheckFrame });
            return check.Report(log.ErrorCount);
        }
        catch (Exception error)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    private static IApplication CreateApplication(Arguments arguments, string? soundFolder = null)
    {
        // Without this, Skia's CPU rendering is many times slower.
        SKGraphics.Init();
        var game = new GameApplication { SoundFolder = soundFolder };
        return arguments.IsForDevelopers ? new DeveloperApplication(game) : game;
    }

    private static SKImage DrawIcon(int size) => Logo.CreateIcon(PaperWorld.Castle, size);

    private static void Run(Host host)
    {
        try { host.Run(); }
        catch (Exception error)
        {
            Log.Exception(error, "program");
            throw;
        }
    }
}
