using System.Text.Json;
using System.Text.Json.Nodes;
using Kelthorn.Content;

// Encodes the config files when the game is built: Encoder FROM TO KEYLENGTH. Each JSON file in FROM becomes a minified .bytes file in TO.
// Non-ASCII characters become \u escapes, because the cipher stores each character in one byte. Errors are printed in a format that the
// build recognises.
string from = args[0], to = args[1];
int keyLength = int.Parse(args[2]), errors = 0;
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
        errors++;
    }
}
return errors;
