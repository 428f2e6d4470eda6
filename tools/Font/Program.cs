using System.Globalization;
using Kelthorn.Tools;
using Kelthorn.Tools.Font;

if (args.Length == 0)
{
    string folder = Path.Combine(Repository.Content, "Fonts");
    Directory.CreateDirectory(folder);
    foreach (var weight in Weight.All)
    {
        string file = Path.Combine(folder, $"{Typeface.Family}-{weight.Name}.ttf");
        File.WriteAllBytes(file, Typeface.Build(weight));
        Console.WriteLine(file);
    }
    return 0;
}
if (args is ["proof", var text, var size, var picture])
{
    Proof.Draw(text.Split('|'), float.Parse(size, CultureInfo.InvariantCulture), picture);
    return 0;
}
Console.Error.WriteLine("""
    (no arguments)         writes the fonts to content/Fonts
    proof TEXT SIZE FILE   draws text in both weights, with guide lines; | starts a new line
    """);
return 1;
