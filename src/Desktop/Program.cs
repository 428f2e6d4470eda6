using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Desktop;

internal static class Program
{
    private static int Main(string[] args)
    {
        // Without this Skia draws many times slower on the processor.
        SKGraphics.Init();
        if (Arguments.Read(args) is not { } arguments)
        {
            Console.Error.WriteLine(Arguments.Usage);
            return 2;
        }
        return arguments.CheckPicture is { } picture ? Check(arguments, picture) : Play(arguments);
    }

    private static int Play(Arguments arguments)
    {
        using var log = new LogOutput(Host.UsualFolder);
        return Run(new Host(new GameApplication()) { Way = arguments.Way, Sign = DrawSign }) ? 0 : 1;
    }

    private static int Check(Arguments arguments, string picture)
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-check-").FullName;
        try
        {
            using var log = new LogOutput(folder);
            var application = new GameApplication();
            var check = new StartCheck(application, picture);
            bool ran = Run(new Host(application) { Way = arguments.Way, DataFolder = folder, Watch = check.Watch });
            return ran ? check.Report(log.Errors) : 1;
        }
        finally { Directory.Delete(folder, recursive: true); }
    }

    private static SKImage DrawSign(int size) => Logo.Sign(PaperWorld.Castle, size);

    private static bool Run(Host host)
    {
        try
        {
            host.Run();
            return true;
        }
        catch (Exception error)
        {
            Log.Fault(error, "program");
            Window.Complain(host.Title, error.Message);
            return false;
        }
    }
}
