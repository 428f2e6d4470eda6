namespace Kelthorn.Desktop;

/// <summary>What the program was told on its command line.</summary>
/// <param name="IsForDevelopers">With console, options and trial rounds, and a profile of its own.</param>
internal sealed record Arguments(RenderBackend Way, string Folder, string? CheckPicture, bool IsForDevelopers)
{
    public const string Usage = """
        Kelthorn [--raster | --gl] [--data FOLDER] [--check FILE.png] [--dev]
          --raster  the processor draws
          --gl      the graphics card draws
          --data    keep progress in this folder; two games at one machine need one each
          --check   start with an empty profile, save a picture of the first page, end
          --dev     for developers: the key left of 1 opens a console; progress has a folder of its own
        """;

    /// <summary>Null if something in it is not understood.</summary>
    public static Arguments? Read(string[] args)
    {
        var (way, folder, picture, isForDevelopers) = (RenderBackend.Fitting, (string?)null, (string?)null, false);
        for (int i = 0; i < args.Length; i++)
        {
            switch (args[i])
            {
                case "--raster": way = RenderBackend.Raster; break;
                case "--gl": way = RenderBackend.OpenGl; break;
                case "--data" when i + 1 < args.Length: folder = Path.GetFullPath(args[++i]); break;
                case "--check" when i + 1 < args.Length: picture = args[++i]; break;
                case "--dev": isForDevelopers = true; break;
                default: return null;
            }
        }
        return new(way, folder ?? Host.DefaultFolder + (isForDevelopers ? "-dev" : ""), picture, isForDevelopers);
    }
}
