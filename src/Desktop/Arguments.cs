namespace Kelthorn.Desktop;

/// <summary>The game's command-line arguments.</summary>
/// <param name="Backend">Rendering backend: CPU, OpenGL or an automatic choice between them.</param>
/// <param name="DataFolder">Folder for saved progress. With --dev, the default is a separate folder.</param>
/// <param name="SmokeTestPicture">Path of the smoke test's screenshot, or null to start the game normally.</param>
/// <param name="IsForDevelopers">Whether the developer console, debug options and debug battles are available.</param>
internal sealed record Arguments(RenderBackend Backend, string DataFolder, string? SmokeTestPicture, bool IsForDevelopers)
{
    public const string Usage = """
        Kelthorn [--raster | --gl] [--data FOLDER] [--check FILE.png] [--dev]
          --raster  draw with the CPU
          --gl      draw with the graphics card
          --data    keep the progress in this folder; to run two games on one machine, give each its own
          --check   start with an empty profile, save a picture of the first page and quit
          --dev     for developers: the key to the left of 1 opens a console, and the progress has its own folder
        """;

    /// <summary>Parses the command line. Returns null if an argument is unknown or incomplete.</summary>
    public static Arguments? Parse(string[] args)
    {
        var backend = RenderBackend.Auto;
        string? dataFolder = null;
        string? picture = null;
        bool isForDevelopers = false;
        for (int i = 0; i < args.Length; i++)
        {
            switch (args[i])
            {
                case "--raster": backend = RenderBackend.Raster; break;
                case "--gl": backend = RenderBackend.OpenGl; break;
                case "--data" when i + 1 < args.Length: dataFolder = Path.GetFullPath(args[++i]); break;
                case "--check" when i + 1 < args.Length: picture = args[++i]; break;
                case "--dev": isForDevelopers = true; break;
                default: return null;
            }
        }

        return new(backend, dataFolder ?? Host.DefaultFolder + (isForDevelopers ? "-dev" : ""), picture, isForDevelopers);
    }
}
