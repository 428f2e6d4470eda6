using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelthorn.Engine;

/// <summary>Reads a JSON list of names and values that people may have edited, so that whoever gets it can ask for any value without a fear.</summary>
public static class FlatJson
{
    private static readonly JsonDocumentOptions options = new() { AllowDuplicateProperties = false, AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <exception cref="JsonException">It is no such list, or one of its names or values can't be used.</exception>
    public static JsonObject Read(byte[] json)
    {
        try
        {
            var read = JsonNode.Parse(json, documentOptions: options) as JsonObject ?? throw new JsonException("It is no list of values.");
            _ = read.ToJsonString();        // texts are looked at only now, and may hold half a letter
            return read;
        }
        catch (InvalidOperationException error) { throw new JsonException(error.Message, error); }
    }
}
