using System.Text.Json;
using System.Text.Json.Nodes;
using Kelthorn.Content;

// Encodes the configs when the game is built: Encoder FROM TO KEYLENGTH. Each JSON file below FROM becomes a .bytes file below TO, without blanks and
// with all letters beyond ASCII as \u escapes, since the cipher has one byte for a letter. Faults are written as the build shows errors.
string from = args[0], to = args[1];
int keyLength = int.Parse(args[2]), faults = 0;
foreach (string file in Directory.EnumerateFiles(from, "*.json", SearchOption.AllDirectories))
{
    string encoded = Path.Combine(to, Path.ChangeExtension(Path.GetRelativePath(from, file), ".bytes"));
    if (File.GetLastWriteTimeUtc(encoded) >= File.GetLastWriteTimeUtc(file)) continue;
    try
    {
        string json = JsonNode.Parse(File.ReadAllText(file), documentOptions: new() { CommentHandling = JsonCommentHandling.Skip })!.ToJsonString();
        Directory.CreateDirectory(Path.GetDirectoryName(encoded)!);
        File.WriteAllBytes(encoded, RandomKeyCipher.Encode(json, keyLength));
    }
    catch (JsonException error)
    {
        Console.WriteLine($"{file}({error.LineNumber + 1},{error.BytePositionInLine + 1}): error JSON: {error.Message.Split(" LineNumber")[0]}");
        faults++;
    }
}
return faults;
