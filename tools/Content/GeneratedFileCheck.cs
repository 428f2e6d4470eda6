using Kelthorn.Tools.Economy.Files;

namespace Kelthorn.Tools.Content;

/// <summary>Checks that the files generated from the economy model haven't been edited by hand.</summary>
public sealed class GeneratedFileCheck(string content) : ICheck
{
    private const string Remedy = "Change the model and run: dotnet run --project tools/Economy -- write";

    public string Name => "generated files";

    public IEnumerable<Problem> Problems()
    {
        foreach (var file in ContentFile.All())
        {
            string path = Path.Combine(content, file.Path);
            if (!File.Exists(path)) yield return new($"content/{file.Path}", $"is missing. {Remedy}");
            else if (File.ReadAllText(path) != file.Text)
                yield return new($"content/{file.Path}", $"differs from the economy's model. {Remedy}");
        }
    }
}
