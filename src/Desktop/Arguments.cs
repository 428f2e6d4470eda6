namespace Kelthorn.Desktop;

/// <summary>What the program was told on its command line.</summary>
internal sealed record Arguments(ScreenWay Way, string? CheckPicture)
{
    public const string Usage = """
        Kelthorn [--raster | --gl] [--check FILE.png]
          --raster  the processor draws
          --gl      the graphics card draws
          --check   start with an empty profile, save a picture of the first page, end
        """;

    /// <summary>Null if something in it is not understood.</summary>
    public static Arguments? Read(string[] args)
    {
        var (way, picture) = (ScreenWay.Fitting, (string?)null);
        for (int i = 0; i < args.Length; i++)
        {
            switch (args[i])
            {
                case "--raster": way = ScreenWay.Raster; break;
                case "--gl": way = ScreenWay.OpenGl; break;
                case "--check" when i + 1 < args.Length: picture = args[++i]; break;
                default: return null;
            }
        }
        return new(way, picture);
    }
}
