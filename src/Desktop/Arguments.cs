namespace Kelthorn.Desktop;

/// <summary>What the program was told on its command line.</summary>
internal sealed record Arguments(ScreenWay Way, string Folder, string? CheckPicture)
{
    public const string Usage = """
        Kelthorn [--raster | --gl] [--data FOLDER] [--check FILE.png]
          --raster  the processor draws
          --gl      the graphics card draws
          --data    keep progress in this folder; two games at one machine need one each
          --check   start with an empty profile, save a picture of the first page, end
        """;

    /// <summary>Null if something in it is not understood.</summary>
    public static Arguments? Read(string[] args)
    {
        var (way, folder, picture) = (ScreenWay.Fitting, Host.UsualFolder, (string?)null);
        for (int i = 0; i < args.Length; i++)
        {
            switch (args[i])
            {
                case "--raster": way = ScreenWay.Raster; break;
                case "--gl": way = ScreenWay.OpenGl; break;
                case "--data" when i + 1 < args.Length: folder = Path.GetFullPath(args[++i]); break;
                case "--check" when i + 1 < args.Length: picture = args[++i]; break;
                default: return null;
            }
        }
        return new(way, folder, picture);
    }
}
